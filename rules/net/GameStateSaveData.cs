namespace Vantor;

/// <summary>A copy of a player's state that the staff has put aside.</summary>
public class GameStateSaveData
{
    public string id = "";
    public string description = "";
    public string tag = "";

    /// <summary>Counts a player's copies.</summary>
    public int numControl;
    public string clientVersion = "";
    public string creation = "";
    public string userId = "";
}

public class GameStateSaveListData : GameResponseBase
{
    public List<GameStateSaveData> backups = [];
}
