#pragma once

#include <string>

class GxDictionary;
class GxString;

/// Makes the customers: their looks, names and countries.
class CustomerManager {
public:
    static CustomerManager* get();

    GxString* getRandomCountry();
    GxDictionary* generateRandomCustomerDictionaryForSex(const std::string& sex);
};
