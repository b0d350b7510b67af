/*
 * Offers a fixed table of map names and turns a position in it into the map's number. The position
 * is the only link between the two, so the order of the names matters as much as their text. Up to
 * a certain position both are equal, and behind it a constant is added.
 */
#pragma once
// The maps that the player can choose to train on, by their names. The list leaves out some numbers.
#include <array>
#include <string_view>

namespace TrainingMaps {
// Insert or move nothing in the middle: each later name would then stand for the number of its
// neighbour. This holds even where the order looks odd, as with "Hang Karasumori 91" behind 97.
// The size is written out, so a longer list doesn't compile, but a shorter one does and ends in
// empty names. Numbers behind names such as "Lôi đài 2" keep entries apart that would otherwise
// read alike.
constexpr std::array<std::string_view, 179> names{
    "Nhà thi đấu Zavazu", "Trường Didazadi", "Khu luyện tập", "Động Hachi", "Rừng đào Sakura", "Rừng trúc Utra",
    "Thác Kitajima", "Rừng Mishima", "Sông Watamaro", "Nghĩa địa Izuko", "Làng Dadav", "Miếu Kamo", "Miếu Oboko",
    "Rừng gỗ Kouji", "Rừng Aokigahara", "Vách núi Ito", "Thung lũng Taira", "Làng Sanzu", "Sân đền Orochi",
    "Ngôi đền Orochi", "Chân thác Kitajima", "Đồi Fumimen", "Làng Tone", "Vách Ichidai", "Đỉnh Ichidai",
    "Đồi Kokoro", "Cánh đồng Fuki", "Trường Zavazu", "Ký túc xá Zavazu", "Hang Aka", "Suối Akagi", "Bờ biển Oura",
    "Làng chài", "Rừng Moshio", "Đảo Hebi", "Hang Meiro", "Động Kisei", "Núi Hashigoto", "Làng Chakumi",
    "Sông băng Yamato", "Cánh đồng Hiya", "Khu đá đỏ Akai", "Khu đá đỏ Aiko", "Làng Echigo", "Đỉnh Okama",
    "Hang núi Kurai", "Hồ Stuki", "Hẻm núi Takana", "Làng Oshin", "Đền Amaterasu", "Rừng Kanashii", "Rừng Toge",
    "Rừng Kappa", "Động Tamatamo", "Đền Harumoto", "Phong ấn Ounio", "Nhà thi đấu Zozuve", "Sân sau miếu Oboko",
    "Sân sau đền Orochi", "Mũi Hone", "Cửa hang Aka", "Cửa biển Kawaguchi", "Hang Chi", "Hang Ha", "Hang Kugyou",
    "Mũi Nuranura", "Khe núi Chorochoro", "Núi Ontake", "Núi Anzen", "Vách Ainodake", "Thung lũng chết", "Rừng già",
    "Trường Zozuve", "Nhà thi đấu Didazadi", "Hang Inoshishi", "Đấu trường cấp 10", "Đấu trường cấp 20",
    "Đấu trường cấp 30", "Địa đạo Chikatoya", "Đấu trường cấp 40", "Cửa chờ", "Cửa siêu tốc", "Cửa né tránh",
    "Cửa phản đòn", "Cửa hỏa", "Cửa phong", "Cửa băng", "Cửa sa mạc", "Cửa đồi núi", "Cửa đầm lầy", "Cửa bùa chú",
    "Động bàn tơ", "Hang dơi", "Hang thủ lĩnh", "Hang tổ ong", "Động bọ ngựa", "Hang kỳ đà", "Thiên vương động",
    "Căn cứ địa", "Bạch đài", "Hành lang giữa", "Hành lang trên", "Hành lang dưới", "Hắc đài", "Căn cứ địa 2",
    "Tam hợp sơn động", "Long xà động", "Hoàng xà động", "Xích trùng động", "Ngân lang động", "Khu báo danh",
    "Lôi đài", "Thất thú ải", "Khu vực chờ", "Thạch không vực", "Sinh tử vực", "Luân hồi kiếp", "Khu báo danh 2",
    "Báo danh gia tộc", "Báo danh gia tộc 2", "Sảnh 1", "Hành lang 1", "Hành lang 2", "Hành lang 3", "Sảnh 2",
    "Độc phong sơn", "Địa trùng sơn", "Mộc hỏa vực", "Sơn vương trại", "Lôi đài 2", "Kẹo chiến", "Kẹo trắng",
    "Kẹo đen", "Phòng chờ", "Núi Doragon", "Rừng Majo", "Vực Yunikoon", "Động Kingu", "Làng Fearri", "Quỷ sơn",
    "Sơn hải vực", "Đoạn sơn", "Đảo quỷ", "Sinh tử kiều", "Nhân duyên lộ", "Hoang trấn", "Mai tâm lộ",
    "Bát thú hoang lâm", "Cửu mộc hoang kiều", "Lôi đài 3", "Chiến trường Didazadi", "Chiến trường Zavazu",
    "Chiến trường Zozuve", "Khu vực giao lưu", "Phòng chờ Didazadi", "Phòng chờ Zavazu", "Phòng chờ Zozuve",
    "Tam nhân quan 1", "Tam nhân quan 2", "Tam nhân quan 3", "Lôi đài 4", "Đấu trường", "Làng Shiiba", "Hang Kiso",
    "Đảo bay Nokki", "Đền Hashi", "Đền Kaiza", "Nghĩa địa quan", "Thánh địa Fujuka", "Hang Karasumori 92",
    "Hang Karasumori 93", "Hang Karasumori 94", "Hang Karasumori 95", "Hang Karasumori 96", "Hang Karasumori 97",
    "Hang Karasumori 91", "Hang Nymoz", "Làng Tone mới", "Map boss thế giới"};

// Counted from 0, position 177 is "Làng Tone mới", the first name behind the gap.
constexpr int firstNewArea = 177, leftOut = 10;
// Position 176 stays 176, while 177 becomes 187 and 178 becomes 188; 177 to 186 are never
// returned. The index isn't checked against the size of the list.
constexpr int idAt(int index) { return index < firstNewArea ? index : index + leftOut; }
}  // namespace TrainingMaps
