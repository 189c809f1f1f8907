namespace Vantor.Server;

/// <summary>Switches off the ads that are shown between screens.</summary>
public sealed class AdRemovalRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.rewardType == EnumType.INTERSTITIAL;

    public override bool IsAlreadyOwned(Player player, RewardValueDataWithString reward) => player.Wallet.hasDisabledInterstitials;

    public override bool CanBuy(Player player, RewardValueDataWithString reward, Settings settings) => !player.Wallet.hasDisabledInterstitials;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now) =>
        player.Wallet.hasDisabledInterstitials = true;
}
