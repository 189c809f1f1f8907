namespace Vantor;

/// <summary>Lists what new player levels unlock besides buildings. All implementations are found automatically.</summary>
public interface ILevelUnlocks
{
    IEnumerable<LevelUpItem> GetUnlocks(LevelUpData levelUp);
}
