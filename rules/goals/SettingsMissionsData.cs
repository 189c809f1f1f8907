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
