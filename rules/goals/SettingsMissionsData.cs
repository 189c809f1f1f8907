namespace Vantor.SettingsData;

/// <summary>The settings of all missions. They are divided into chapters, which the player completes one after the other.</summary>
public class SettingsMissionsData : BaseData
{
    public const string DEFAULT_REWARDS_ID = "default";

    public List<MissionsChapterData> chapters = [];
    public List<MissionRewards> rewards = [];

    /// <summary>The rewards of missions whose reward id doesn't exist in the settings.</summary>
    [JsonIgnore]
    public RewardValueDataWithString[]? defaultRewards;

    /// <summary>Sorts the chapters by their order, and also the missions in each of them.</summary>
    public void Sort()
    {
        chapters = [.. chapters.OrderBy(static chapter => chapter.order)];
        foreach (var chapter in chapters)
            chapter.missions = [.. chapter.missions.OrderBy(static mission => mission.order)];
        defaultRewards = GetRewards(DEFAULT_REWARDS_ID);
    }

    public RewardValueDataWithString[]? GetRewards(string rewardId) => rewards.Find(entry => entry.id == rewardId)?.rewards ?? defaultRewards;

    public MissionsChapterData? GetChapterByOrder(int chapterOrder) => chapters.Find(chapter => chapter.order == chapterOrder);

    public MissionData? GetMissionByOrder(int chapterOrder, int missionOrder) => GetChapterByOrder(chapterOrder)?.GetMissionData(missionOrder);

    /// <summary>Returns the position of a chapter in the list of chapters, starting at 0. It is also 0 if the chapter doesn't exist.</summary>
    public int GetChapterIndex(int chapterOrder) => Math.Max(0, chapters.FindIndex(chapter => chapter.order == chapterOrder));

    public MissionsChapterData? GetNextMissionChapter(int chapterOrder) => FindChapterAtOffset(chapterOrder, offset: 1);

    public MissionsChapterData? GetPreviousMissionChapter(int chapterOrder) => FindChapterAtOffset(chapterOrder, offset: -1);

    /// <summary>Returns the chapter that is this many places after another one in the list, or null if there is none.</summary>
    MissionsChapterData? FindChapterAtOffset(int chapterOrder, int offset)
    {
        var index = chapters.FindIndex(chapter => chapter.order == chapterOrder);
        return index < 0 ? null : chapters.ElementAtOrDefault(index + offset);
    }

    /// <summary>Returns the player level at which the first mission starts.</summary>
    public int GetMinimumLevel() => chapters.Count == 0 ? int.MaxValue : chapters[0].minimumLevel;

    /// <summary>Returns whether a chapter is locked, in progress or completed, for a player whose current mission is <paramref name="current" />.</summary>
    public static MissionChapterState GetChapterState(MissionsChapterData chapter, PlayerMissionData current)
    {
        if (chapter.order < current.chapterOrder)
            return MissionChapterState.COMPLETED;
        if (chapter.order > current.chapterOrder)
            return MissionChapterState.LOCKED;

        return current.status switch
        {
            MissionStatus.ONGOING or MissionStatus.COLLECT_REWARD => MissionChapterState.ONGOING,
            MissionStatus.ENDED => MissionChapterState.COMPLETED,
            _ => MissionChapterState.LOCKED,
        };
    }
}

public class MissionsChapterData : BaseData
{
    public int order;
    public int minimumLevel;
    public CharacterType character;
    public List<MissionData> missions = [];
    public string chapterTitleLocalization = "";
    public string chapterIconAddressableId = "";
    public string chapterIconLocalization = "";

    public MissionData? GetMissionData(int missionOrder) => missions.Find(mission => mission.order == missionOrder);

    /// <summary>Returns the position of a mission in this chapter, starting at 0. It is also 0 if the mission doesn't exist.</summary>
    public int GetMissionIndex(int missionOrder) => Math.Max(0, missions.FindIndex(mission => mission.order == missionOrder));

    public MissionData GetLastMission() => missions[^1];
}

public class MissionData : BaseData
{
    public int order;
    public MissionType type;

    /// <summary>Details of what the player must do, such as the id of a building or the type of an auction.
    /// The required number is in <see cref="goal"/>.</summary>
    public string[] @params = [];
    public int goal;
    public string rewardId = "";

    /// <summary>The id of the map pin to which the mission leads the player. If it is empty, the type of the mission decides where it leads.</summary>
    public string temporaryPin = "";
    public bool isHard;
    public string contextLocalization = "";
}

public class MissionRewards
{
    public string id = "";
    public RewardValueDataWithString[] rewards = [];
}
