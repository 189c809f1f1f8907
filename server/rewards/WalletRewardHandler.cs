namespace Vantor.Server;

/// <summary>Gives currencies and materials by adding them to the player's wallet.</summary>
public sealed class WalletRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => CostAndRewardExtensions.IsWalletCurrency(reward.GetRewardSubType());

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now) =>
        player.AddToWallet(reward.GetRewardSubType(), reward.value);
}

public sealed class ExperienceRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.GetRewardSubType() == CurrencyType.EXPERIENCE;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now) =>
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, reward.value);
}

/// <summary>Gives items of one type, in normal condition.</summary>
public sealed class ItemRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.rewardType == EnumType.ITEM;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        for (var count = 0; count < reward.value; count++)
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = reward.rewardSubType! }, settings, now);
            player.AddNewItem(item, now);
        }
    }
}
