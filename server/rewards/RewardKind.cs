namespace Vantor.Server;

/// <summary>A kind of reward and how a player gets it. A feature adds its own; every class of this kind is found by itself.</summary>
public abstract class RewardKind
{
    static readonly RewardKind[] all = Kinds.Make<RewardKind>();

    /// <summary>None for a reward that nobody can give yet.</summary>
    public static RewardKind? Of(RewardValueDataWithString reward) => Array.Find(all, kind => kind.Gives(reward));

    public abstract bool Gives(RewardValueDataWithString reward);

    public abstract void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now);

    /// <summary>The player has it already, and another one would change nothing.</summary>
    public virtual bool IsOwned(Player player, RewardValueDataWithString reward) => false;

    /// <summary>Whether the player has come far enough to buy it.</summary>
    public virtual bool IsForSale(Player player, RewardValueDataWithString reward, Settings settings) => true;
}
