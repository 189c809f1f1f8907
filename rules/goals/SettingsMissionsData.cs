namespace Vantor.SettingsData;

/// <summary>The chain of missions.</summary>
public class SettingsMissionsData : BaseData
{
    public const string DEFAULT_REWARDS_ID = "default";

    public List<MissionsChapterData> chapters = [];
    public List<MissionRewards> rewards = [];

    /// <summary>For missions whose own rewards are unknown.</summary>
    [JsonIgnore] public RewardValueDataWithString[]? defaultRewards;

    /// <summary>Puts chapters and missions into their order.</summary>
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

    /// <summary>The chapter's place in the chain, from 0; an unknown one counts as the first.</summary>
    public int GetChapterIndex(int chapterOrder) => Math.Max(0, chapters.FindIndex(chapter => chapter.order == chapterOrder));

    public MissionsChapterData? GetNextMissionChapter(int chapterOrder) => Beside(chapterOrder, 1);

    public MissionsChapterData? GetPreviousMissionChapter(int chapterOrder) => Beside(chapterOrder, -1);

    MissionsChapterData? Beside(int chapterOrder, int step) =>
        chapters.FindIndex(chapter => chapter.order == chapterOrder) is >= 0 and var place ? chapters.ElementAtOrDefault(place + step) : null;

    /// <summary>The level from which on there are missions.</summary>
    public int GetMinimumLevel() => chapters.Count == 0 ? int.MaxValue : chapters[0].minimumLevel;

    /// <summary>What a chapter is to a player who stands at some mission.</summary>
    public static MissionChapterState GetChapterState(MissionsChapterData chapter, PlayerMissionData current) => chapter.order.CompareTo(current.chapterOrder) switch
    {
        < 0 => MissionChapterState.COMPLETED,
        > 0 => MissionChapterState.LOCKED,
        _ => current.status switch
        {
            MissionStatus.ONGOING or MissionStatus.COLLECT_REWARD => MissionChapterState.ONGOING,
            MissionStatus.ENDED => MissionChapterState.COMPLETED,
            _ => MissionChapterState.LOCKED,
        },
    };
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

    /// <summary>The mission's place in the chapter, from 0; an unknown one counts as the first.</summary>
    public int GetMissionIndex(int missionOrder) => Math.Max(0, missions.FindIndex(mission => mission.order == missionOrder));

    public MissionData GetLastMission() => missions[^1];
}

public class MissionData : BaseData
{
    public int order;
    public MissionType type;

    /// <summary>What the type's "x" and "y" stand for.</summary>
    public string[] @params = [];
    public int goal;
    public string rewardId = "";

    /// <summary>A pin of the map that it points at; may be empty.</summary>
    public string temporaryPin = "";
    public bool isHard;
    public string contextLocalization = "";
}

public class MissionRewards
{
    public string id = "";
    public RewardValueDataWithString[] rewards = [];
}
