namespace Vantor.Server;

public sealed class NewPlayers(Settings settings)
{
    public void Begin(Player player, DateTime now) { _ = settings; }
}
