#pragma once
#include <google/protobuf/message.h>

#include <optional>
#include <utility>
#include <vector>

#include "storage/row.h"

namespace game {

// A column and the field of the record that holds the same. An empty field: the record doesn't carry it.
struct FieldName {
    const char* column;
    const char* field;
};

// Where a stored row's columns stand in the record of the same thing: under the same names, however they are
// written ("lastMiningAsyncTime", "last_mining_async_time"), but for those that are listed. So neither list
// of fields is written twice, and a column that the record lacks is told in the log.
//
// A text column can stand for a record of its own within the record: it holds its Base64.
class RecordLayout {
  public:
    RecordLayout(const RowType& row, const google::protobuf::Descriptor* record,
                 const std::vector<FieldName>& otherNames);

    void Write(const void* row, google::protobuf::Message& record) const;
    void Read(const google::protobuf::Message& record, void* row) const;

  private:
    struct Pair {
        RowColumn column;
        const google::protobuf::FieldDescriptor* field;
    };
    std::vector<Pair> m_pairs;
};

// Turns the rows of one kind into records and back. A feature's storage keeps one:
//
//   const RecordCopy<DBTechModel, PBTechModel> TALENT_RECORD;
//   const RecordCopy<DBPetModel, PBPetModel> PET_RECORD({{"uuid", "pet_id"}, {"isNew", ""}});
template <class Row, class Record>
class RecordCopy {
  public:
    explicit RecordCopy(std::vector<FieldName> otherNames = {}) : m_otherNames(std::move(otherNames)) {}

    Record ToRecord(const Row& row) const {
        Record record;
        GetLayout().Write(&row, record);
        return record;
    }
    Row ToRow(const Record& record) const {
        Row row;
        Read(record, row);
        return row;
    }
    // Columns that the record doesn't carry stay as they are.
    void Read(const Record& record, Row& row) const { GetLayout().Read(record, &row); }

  private:
    // Made at the first use, when all schemas are known.
    const RecordLayout& GetLayout() const {
        if (!m_layout) m_layout.emplace(ROW_TYPE<Row>, Record::descriptor(), m_otherNames);
        return *m_layout;
    }

    std::vector<FieldName> m_otherNames;
    mutable std::optional<RecordLayout> m_layout;
};

}  // namespace game
