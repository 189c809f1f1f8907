namespace Vantor;

/// <summary>A backup of a player's data that an employee has made.</summary>
public class GameStateSaveData
{
    public string id = "";
    public string description = "";
    public string tag = "";

    /// <summary>The number of this backup. Each player's backups are numbered separately.</summary>
    public int numControl;
    public string clientVersion = "";
    public string creation = "";
    public string userId = "";
}

public class GameStateSaveListData : GameResponseBase
{
    public List<GameStateSaveData> backups = [];
}
