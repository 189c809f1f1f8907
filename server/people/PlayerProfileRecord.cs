namespace Vantor.Server;

/// <summary>The data that other players see about a real player. The record's key is the player's id.</summary>
[SharedRecord("PlayerCard")]
public sealed class PlayerProfileRecord
{
    public string username = "";
    public int avatarIndex;
    public int level;
    public NetworthBreakdown networth = new();
}
