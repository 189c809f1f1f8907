namespace Vantor.Server;

/// <summary>Base class for the code that gives one type of reward to players. Derived classes are found by reflection.</summary>
public abstract class RewardHandler
{
    static readonly RewardHandler[] all = Kinds.CreateAll<RewardHandler>();

    /// <summary>Returns the object that can give this reward; null if there is none.</summary>
    public static RewardHandler? Find(RewardValueDataWithString reward) => Array.Find(all, kind => kind.CanGive(reward));

    public abstract bool CanGive(RewardValueDataWithString reward);

    public abstract void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now);

    /// <summary>Returns true if the player already has the reward, and having it twice is useless.</summary>
    public virtual bool IsOwned(Player player, RewardValueDataWithString reward) => false;

    /// <summary>Returns whether the player's progress allows buying the reward.</summary>
    public virtual bool IsForSale(Player player, RewardValueDataWithString reward, Settings settings) => true;
}
