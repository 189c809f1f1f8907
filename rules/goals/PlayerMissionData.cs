namespace Vantor.RuntimeData;

/// <summary>The current mission of a player.</summary>
[PlayerRecord("PlayerMissionData")]
public class PlayerMissionData
{
    public int chapterOrder;
    public int missionOrder;
    public int progress;
    public int goal;
    public string[] @params = [];
    public MissionStatus status;
    public MissionType type;

    /// <summary>The id of the map pin to which the mission leads the player. If it is empty, the type of the mission decides where it leads.</summary>
    public string temporaryPin = "";
    public string contextLocalization = "";

    public bool HasMission() => HasMission(status);

    public static bool HasMission(MissionStatus status) => status is MissionStatus.ONGOING or MissionStatus.COLLECT_REWARD;

    public bool CanCollectMission() => status == MissionStatus.COLLECT_REWARD;

    public bool IsCompleted() => progress == goal;

    public bool IsPlayerMission(int chapterOrder, int missionOrder) => this.chapterOrder == chapterOrder && this.missionOrder == missionOrder;

    public string GetPlayerMissionID() => $"{chapterOrder}_{missionOrder}";
}
