namespace Vantor.RuntimeData;

/// <summary>The mission at which a player is.</summary>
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

    /// <summary>The pin at which the mission points.</summary>
    public string temporaryPin = "";
    public string contextLocalization = "";
}
