namespace Vantor.Server;

/// <summary>What the other players of this server see of one, under his id.</summary>
[WorldRecord("PlayerCard")]
public sealed class PlayerCard
{
    public string username = "";
    public int avatarIndex;
    public int level;
    public NetworthBreakdown networth = new();
}
