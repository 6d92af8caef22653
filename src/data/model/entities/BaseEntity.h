#pragma once

class Fields;
class Json;

namespace GameService {

// Data that fills itself from a JSON object. Unlike a record it may start afresh before each object, and it gathers
// the lists of several:
//
//   struct Basket : BaseEntity {
//       std::string owner;                           // a text, flag, int, unsigned, int64 or float
//       std::optional<std::vector<int>> prices;      // of texts or ints: replaced; none when the member is no array
//       std::vector<std::string> goods;              // of texts, ints or int64s: added to
//       OrderedMap<std::string, int> counts;         // of the same: entries are added or replaced
//       std::shared_ptr<Basket> inner;               // an entity parses its member; null stays null
//
//       void DescribeFields(Fields& field) override;
//   };
//
//   Basket basket = BaseEntity::From<Basket>(json);
//
// A plain value that the object lacks stays as it is, and so do fields of all other types.
class BaseEntity {
public:
    virtual ~BaseEntity() = default;

    // In place of a constructor, which could not reach the fields of T.
    template <class T> static T From(const Json& inData) {
        T entity;
        entity.Parse(inData);
        return entity;
    }

    virtual void Clear() {}                  // called before each object is parsed
    virtual void Parse(const Json& inData);  // nothing happens for none

    void Describe(Fields& field);

protected:
    virtual void DescribeFields(Fields& field) = 0;
};

}  // namespace GameService
