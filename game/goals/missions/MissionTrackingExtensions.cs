namespace Vantor.RuntimeData;

/// <summary>Extension methods that collect the reward of the player's mission, and send events about new missions and progress.</summary>
public static class MissionTrackingExtensions
{
    const string LAST_SAVED_MISSION_ID = "last_saved_mission_id", LAST_SAVED_MISSION_TIME = "last_saved_mission_time", IS_NEW_MISSION = "mission_is_new";

    static SettingsMissionsData Settings => GameData.MissionSettings;

    extension(PlayerMissionData record)
    {
        public bool IsLastChapterMission() => Settings.GetChapterByOrder(record.chapterOrder)?.GetLastMission().order == record.missionOrder;

        /// <summary>Returns whether the player hasn't seen the mission yet.</summary>
        public bool IsNew() => record.HasMission() && PlayerPrefs.GetInt(IS_NEW_MISSION, 1) == 1;

        public void MarkIsNew(bool isNew) => PlayerPrefs.SetInt(IS_NEW_MISSION, isNew ? 1 : 0);

        /// <summary>Returns the time since the player got the mission, or zero if that isn't known.</summary>
        public TimeSpan GetTimeToComplete() =>
            PlayerPrefs.GetObject<DateTime?>(LAST_SAVED_MISSION_TIME, null) is { } start ? GameTimeController.GetServerCurrentTime() - start : TimeSpan.Zero;

        /// <summary>Compares this record with a new one from the server, and sends events about a new mission or new progress.</summary>
        public void CheckChanges(PlayerMissionData received)
        {
            var isSame = received.IsPlayerMission(record.chapterOrder, record.missionOrder);
            if (isSame && record.progress != received.progress)
                Send(new TriggerToastNotification(new MissionsToastNotificationData(received, record.progress)));
            if (!isSame)
                record.MarkIsNew(true);
            if (!received.HasMission() || PlayerPrefs.GetString(LAST_SAVED_MISSION_ID) == received.GetPlayerMissionID())
                return;

            Send(new OnMissionStarted(received.chapterOrder, received.missionOrder));
            PlayerPrefs.SetString(LAST_SAVED_MISSION_ID, received.GetPlayerMissionID());
            PlayerPrefs.SetObject<DateTime?>(LAST_SAVED_MISSION_TIME, GameTimeController.GetServerCurrentTime());
        }

        /// <summary>Collects the mission's reward and returns the response.
        /// If the reward contains mystery boxes, waits until the player has opened all of them.</summary>
        /// <param name="saveForLater">If true, the response takes effect only when <see cref="TriggerCheckAndUpdate"/> is sent.
        /// Mystery boxes aren't awaited in this case.</param>
        public async Task<WebResult<GameResponseBase>> CollectMission(bool watchedAd, bool saveForLater)
        {
            var boxes = new WaitForEvent<OnAllMysteryBoxClose>();
            var chapter = record.chapterOrder;
            var mission = record.missionOrder;
            var time = record.GetTimeToComplete();
            var result = await MissionRequests.PostCollectMissionReward(chapter, mission, watchedAd, saveForLater);
            if (!result.isSuccess)
            {
                boxes.Cancel();
                Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
                return result;
            }

            if (!saveForLater && result.Result?.HasMysteryBox() == true)
                await boxes.Task;
            else
                boxes.Cancel();
            Send(new OnMissionCollected(chapter, mission, time));
            return result;
        }
    }
}
