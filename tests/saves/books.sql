-- What the server has booked for the player, but for hearts, which come back with time.
SELECT 'next stage', json_extract(json, '$.current_stage')
    FROM records JOIN players USING (user_id) WHERE device != '' AND collection = 'stage_info'
UNION ALL SELECT 'coins and stars', json_extract(json, '$.cash') || ' ' || json_extract(json, '$.star')
    FROM records JOIN players USING (user_id) WHERE device != '' AND collection = 'user_attr'
UNION ALL SELECT 'item ' || key, json_extract(json, '$.count')
    FROM records JOIN players USING (user_id) WHERE device != '' AND collection = 'item_set'
UNION ALL SELECT 'missions', count(*)
    FROM records JOIN players USING (user_id) WHERE device != '' AND collection = 'mission_stat_set'
UNION ALL SELECT 'points in event ' || event, points
    FROM scores JOIN players USING (user_id) WHERE device != ''
ORDER BY 1
