namespace Vantor.UI;

/// <summary>Shows a skin, and the name of the object or the part of a building that the skin changes.</summary>
public sealed class RewardValueCellSkin : RewardValueCell
{
    public Image skinIcon = null!;
    public Text? skinNameText;

    AddressableAsset<Picture>? skinIconAsset;

    protected override void SetReward(RewardValueDataWithString reward)
    {
        base.SetReward(reward);
        SetSkin(reward.rewardSubType!).Forget();
    }

    async Task SetSkin(string skinId)
    {
        var skinData = GameData.Get<SettingsSkinsScriptable>().Data.GetSkinById(skinId);
        skinNameText?.Content = skinData is null ? "" : HelperCore.GetLocalizedSkinSubType(skinData.type, skinData.subType).ToString();
        skinIconAsset = await HelperCore.LoadAdressableIcon(skinIcon, skinIconAsset, $"{skinId}_icon");
    }

    protected override void OnDestroyed() => skinIconAsset?.Release();
}
