#pragma once

// A stage file with all that one can have, as the game writes it.
inline constexpr const char* WHOLE_STAGE = R"({
    "stage_name": "STAGE_7",
    "turn": "25",
    "stage_mode": "1",
    "time": "60",
    "tutorialId": "2",
    "robot_cleaner_max_value": "0.5",
    "possible_block_types": [ "1", "2", "3", "4", "5" ],
    "indice_to_create_cleaner": [ "5", "6" ],
    "cleaner_forbidden_indice": [ "0" ],
    "board_size_h": "4",
    "board_size_v": "3",
    "board_data": [ "1", "11", "1", "0", "21", "21", "31", "31", "111", "111", "1", "1" ],
    "block_data": [ "0", "201", "3", "-1", "0", "226", "0", "531", "246", "241", "566", "581" ],
    "gravity_data": [ "4", "4", "4", "4", "4", "4", "104", "2", "6", "4", "4", "0" ],
    "mission_data": {"type":[ "12", "10011" ], "count":[ "30", "5" ], "trigger_type":[ "301" ], "trigger_max_count":[ "3" ]},
    "weather_data": {"rainy_turn":[ "12", "9", "4", "2" ]},
    "water_way_data": [ {"way":[ "4", "5" ], "floating_types":[ "1", "1" ], "id":"3", "is_dependent_rain":"True", "isCircular":"False"} ],
    "gully_data": [ {"indice":[ "6", "7" ], "id":"1", "start_with_water":"False"} ],
    "plant_data": [ {"index":"1000", "gravity":"4", "list":[ "1", "2" ], "ratio":[ "0.25", "0.75" ], "turnBasedRatio":[ "3", "-1" ]}, {"index":"1000", "gravity":"2"}, {"index":"3", "gravity":"6"} ],
    "item_enable_indice_data": [ {"item_id":"9999", "indice":[ "1", "2" ]} ],
    "floating_data": [ {"index":"4", "type":"1"}, {"index":"6", "type":"1"} ],
    "obstacle_data": {"stick_data":[ {"inLhs":"1", "inRhs":"2", "type":"101"} ], "light_obstacles":[ {"index":"0", "type":"12"} ], "tram":[ {"index":"8", "src":"4008", "dst":"-1", "way":[ "8", "9" ], "tram_count":[ "2", "1" ]} ], "bubble_wrap":[ {"group_list":[ "10", "11" ]}, {"group_list":[ "0", "1", "4" ], "alone":"True"} ]},
    "trigger_data": {"trigger_type":[ {"index":"10", "type":"0"} ]},
    "mission_object_data": {"bush_bunny":{"isRandomSetting":"False", "bunnyCount":"1", "bunnyIndice":[ "1" ]}, "popcorn_machine":[ {"index":"2", "popcorn_count":"3"} ], "delivery_box":[ {"index":"3", "types":[ "3", "101" ]} ], "toaster":[ {"index":"9", "count":"2", "indice":[ "10" ]} ], "book":[ {"index":"10", "count":"3", "type":"1", "direction":"3", "indice":[ "1", "2" ]} ], "ice_box":[ {"index":"11", "types":[ "0" ]} ]},
    "facility_data": {"drone_data":[ {"index":"5", "block_type":"1", "block_count":"10", "drop_index":"0", "drop_block_type":"108", "order":"1", "drop_Indice":[ "1", "2" ], "drop_block_types":[ "101" ]} ], "warp_data":[ {"srcIndex":"8", "dstIndex":"1001", "srcDirection":"2", "dstDirection":"2"} ], "rc_sender_data":[ {"index":"7", "direction":"3"} ]},
    "hidden_obj": [ {"type":"1", "predefineData":[ {"index":"0", "type":"1", "width":"2", "height":"1"} ], "auto_setting_unable_to_put":[ "3" ], "auto_setting_size_data":[ {"x":"2", "y":"1"} ], "auto_setting_count":"1"} ],
    "gravity_effect": {"starting_indice":[ "0" ], "a_to_b_indice":[ {"a":"4", "b":[ "6", "7" ]} ]}
}
)";
