namespace Vantor.Server;

/// <summary>Base class for handlers that give one type of reward to players. The derived classes are found by reflection.</summary>
public abstract class RewardHandler
{
    static readonly RewardHandler[] allHandlers = ImplementationFinder.CreateAll<RewardHandler>();

    /// <summary>Returns the handler for this reward; null if there is none.</summary>
    public static RewardHandler? FindHandler(RewardValueDataWithString reward) => Array.Find(allHandlers, handler => handler.CanHandle(reward));

    public abstract bool CanHandle(RewardValueDataWithString reward);

    public abstract void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now);

    /// <summary>Returns whether the player already has the reward, and can't use a second one.</summary>
    public virtual bool IsAlreadyOwned(Player player, RewardValueDataWithString reward) => false;

    /// <summary>Returns whether the player can buy the reward now. Some rewards have requirements, or can be bought only once.</summary>
    public virtual bool CanBuy(Player player, RewardValueDataWithString reward, Settings settings) => true;
}
