namespace Vantor.Server;

/// <summary>A skin belongs to the player once and for good.</summary>
public sealed class SkinReward : RewardKind
{
    public override bool Gives(RewardValueDataWithString reward) => reward.rewardType == EnumType.SKIN;

    public override void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(reward.rewardSubType)
            ?? throw new InvalidOperationException($"There is no skin \"{reward.rewardSubType}\"");
        var owned = player.Get<PlayerSkinsData>();
        if (owned.GetUnlockedSkinById(skin.id) is null)
            owned.unlocked.Add(new() { skinConfigId = skin.id, acquisitionDate = now });
    }
}
