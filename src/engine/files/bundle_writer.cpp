#include "engine/files/bundle_writer.h"

#include <zip.h>

#include "engine/files/sprite_table.h"

namespace engine {
namespace {

constexpr time_t DATE = 1577836800;  // any fixed day: the bytes shall depend on the assets alone

// Pictures, sounds and fonts of these kinds are compressed already.
bool IsCompressed(std::string_view path) {
    return path.ends_with(".png") || path.ends_with(".jpg") || path.ends_with(".ogg");
}

bool AddAsset(zip_t* zip, const std::string& path, const std::string& bytes) {
    zip_source_t* const source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
    if (!source) return false;
    const zip_int64_t index = zip_file_add(zip, path.c_str(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) {
        zip_source_free(source);
        return false;
    }
    const int method = IsCompressed(path) ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
    return zip_set_file_compression(zip, zip_uint64_t(index), method, 1) == 0 &&
           zip_file_set_mtime(zip, zip_uint64_t(index), DATE, 0) == 0;
}

}  // namespace

void BundleWriter::AddSheet(const std::string& path, std::string png, const std::vector<Sprite>& sprites) {
    Add(path, std::move(png));
    Add(path + std::string(SPRITE_TABLE_ENDING), WriteSpriteTable(sprites));
}

Result<void> BundleWriter::Save(const std::filesystem::path& file) const {
    std::filesystem::path beside = file;
    beside += ".part";
    int reason = 0;
    zip_t* const zip = zip_open(beside.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &reason);
    if (!zip) return Error{fmt::format("cannot write {}", beside.string()), reason};

    const auto fail = [&] {
        const Error error{fmt::format("cannot write {}: {}", file.string(), zip_strerror(zip))};
        zip_discard(zip);
        return error;
    };
    for (const Asset& asset : m_assets)
        if (!AddAsset(zip, asset.path, asset.bytes)) return fail();
    if (zip_close(zip) != 0) return fail();

    std::error_code failure;
    std::filesystem::rename(beside, file, failure);
    if (failure) return Error{fmt::format("cannot write {}: {}", file.string(), failure.message())};
    return {};
}

}  // namespace engine
