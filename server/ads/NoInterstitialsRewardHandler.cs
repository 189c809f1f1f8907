namespace Vantor.Server;

/// <summary>Switches off the ads that are shown between screens.</summary>
public sealed class NoInterstitialsRewardHandler : RewardHandler
{
    public override bool CanGive(RewardValueDataWithString reward) => reward.rewardType == EnumType.INTERSTITIAL;

    public override bool IsOwned(Player player, RewardValueDataWithString reward) => player.Wallet.hasDisabledInterstitials;

    public override bool IsForSale(Player player, RewardValueDataWithString reward, Settings settings) => !player.Wallet.hasDisabledInterstitials;

    public override void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now) =>
        player.Wallet.hasDisabledInterstitials = true;
}
