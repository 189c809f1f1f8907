namespace Vantor.RuntimeData;

/// <summary>Extension methods that collect the reward of the player's mission, and send events about new missions and progress.</summary>
public static class MissionTrackingExtensions
{
    const string LAST_SAVED_MISSION_ID = "last_saved_mission_id", LAST_SAVED_MISSION_TIME = "last_saved_mission_time", IS_NEW_MISSION = "mission_is_new";

    /// <summary>Sends an event about the start of a mission, and stores the time. Does so only once, even if the game is closed and started again.</summary>
    static void ReportStartOnce(PlayerMissionData mission)
    {
        var isReported = PlayerPrefs.GetString(LAST_SAVED_MISSION_ID) == mission.GetPlayerMissionID();
        if (!mission.HasMission() || isReported)
            return;

        Send(new OnMissionStarted(mission.chapterOrder, mission.missionOrder));
        PlayerPrefs.SetString(LAST_SAVED_MISSION_ID, mission.GetPlayerMissionID());
        PlayerPrefs.SetObject<DateTime?>(LAST_SAVED_MISSION_TIME, GameTimeController.GetServerCurrentTime());
    }

    extension(PlayerMissionData record)
    {
        /// <summary>Returns whether the mission is the last one of its chapter.</summary>
        public bool IsLastChapterMission()
        {
            var chapter = GameData.MissionSettings.GetChapterByOrder(record.chapterOrder);
            return chapter?.GetLastMission().order == record.missionOrder;
        }

        /// <summary>Returns whether the player hasn't seen the mission yet.</summary>
        public bool IsNew() => record.HasMission() && PlayerPrefs.GetInt(IS_NEW_MISSION, 1) == 1;

        /// <summary>Stores whether the player has yet to see the current mission.</summary>
        public void MarkIsNew(bool isNew) => PlayerPrefs.SetInt(IS_NEW_MISSION, isNew ? 1 : 0);

        /// <summary>Returns the time since the player got the mission, or zero if that isn't known.</summary>
        public TimeSpan GetTimeToComplete()
        {
            var startTime = PlayerPrefs.GetObject<DateTime?>(LAST_SAVED_MISSION_TIME, null);
            return startTime is null ? TimeSpan.Zero : GameTimeController.GetServerCurrentTime() - startTime.Value;
        }

        /// <summary>Compares this record with a new one from the server. Marks a new mission as new, or shows a message about progress.</summary>
        public void CheckChanges(PlayerMissionData received)
        {
            var isSameMission = received.IsPlayerMission(record.chapterOrder, record.missionOrder);
            if (!isSameMission)
                received.MarkIsNew(true);
            else if (record.progress != received.progress)
                Send(new TriggerToastNotification(new MissionsToastNotificationData(received, record.progress)));

            ReportStartOnce(received);
        }

        /// <summary>Collects the mission's reward and returns the response.
        /// If the reward contains mystery boxes, waits until the player has opened all of them.</summary>
        /// <param name="saveForLater">If true, the response takes effect only when <see cref="TriggerCheckAndUpdate"/> is sent.
        /// Mystery boxes aren't awaited in this case.</param>
        public async Task<WebResult<GameResponseBase>> CollectMission(bool watchedAd, bool saveForLater)
        {
            // this event is sent at the end, but must be created now, because the response replaces the mission with the next one
            var collectedEvent = new OnMissionCollected(record.chapterOrder, record.missionOrder, record.GetTimeToComplete());

            // listens from now on, because the mystery boxes open as soon as the response arrives
            var boxesClosed = new WaitForEvent<OnAllMysteryBoxClose>();
            var result = await MissionRequests.PostCollectMissionReward(record.chapterOrder, record.missionOrder, watchedAd, saveForLater);
            if (!result.isSuccess)
            {
                boxesClosed.Cancel();
                Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
                return result;
            }

            var opensMysteryBoxes = result.Result?.HasMysteryBox() == true && !saveForLater;
            if (opensMysteryBoxes)
                await boxesClosed.Task;
            else
                boxesClosed.Cancel();

            Send(collectedEvent);
            return result;
        }
    }
}
