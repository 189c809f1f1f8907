namespace Vantor.Server;

/// <summary>Gives skins for buildings, gallery rooms and the city. Does nothing if the player already owns the skin.</summary>
public sealed class SkinRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.rewardType == EnumType.SKIN;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        if (IsAlreadyOwned(player, reward))
            return;

        var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(reward.rewardSubType)
            ?? throw new InvalidOperationException($"There is no skin \"{reward.rewardSubType}\"");
        player.Get<PlayerSkinsData>().unlocked.Add(new() { skinConfigId = skin.id, acquisitionDate = now });
        player.UpdateNetworth(settings);
    }

    public override bool IsAlreadyOwned(Player player, RewardValueDataWithString reward) =>
        player.Get<PlayerSkinsData>().GetUnlockedSkinById(reward.rewardSubType) is not null;

    public override bool CanBuy(Player player, RewardValueDataWithString reward, Settings settings)
    {
        var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(reward.rewardSubType);
        return skin is not null && player.Status.CheckRequirements(skin.requirements);
    }
}
