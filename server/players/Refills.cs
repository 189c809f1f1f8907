namespace Vantor.Server;

public sealed class Refills(Settings settings)
{
    public void Before(Player player, DateTime now) { _ = settings; }
    public void After(Player player, DateTime now) { }
}
