namespace Vantor;

/// <summary>Lists the features that new player levels unlock, apart from buildings. All implementations are found automatically.</summary>
public interface ILevelUnlockProvider
{
    IEnumerable<LevelUpItem> GetLevelUpItems(LevelUpData levelUp);
}
