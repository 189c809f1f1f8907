namespace Vantor;

/// <summary>What new levels open for the player besides buildings. Each feature's are found by themselves.</summary>
public interface IOpenedByLevel
{
    IEnumerable<LevelUpItem> OpenedBy(LevelUpData levelUp);
}
