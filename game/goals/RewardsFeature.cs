namespace Vantor;

/// <summary>What the player earns is shown and flies to its balance, wherever he is.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world)
    {
        LastingSystems.Add<RewardsController>(world);
        LastingSystems.Add(world, static owner => RewardsView.Create(Canvas.Create("boxes", LastingSystems.RewardsOrder, owner).Object));
        LastingSystems.Add(world, static owner => BalanceToasts.Build(Canvas.Create("balances", LastingSystems.GainsOrder - 1, owner).Object));
    }
}
