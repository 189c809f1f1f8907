namespace Vantor;

/// <summary>What the player earns flies to the top bar of the city.</summary>
public sealed class RewardsFeature : IFeature
{
    public void AddTo(World world) => CitySystems.Add<RewardsController>(world);
}
