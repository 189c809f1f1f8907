namespace Vantor.Server;

/// <summary>"player/": the player's own record.</summary>
public sealed class PlayerFamily : Family
{
    public PlayerFamily(Settings settings) { }
}
