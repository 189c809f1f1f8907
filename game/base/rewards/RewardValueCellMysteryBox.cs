namespace Vantor.UI;

/// <summary>Shows how many mystery boxes of one type the player gets.</summary>
public sealed class RewardValueCellMysteryBox : RewardValueCell
{
    public Image mystertBoxIcon = null!;

    /// <summary>True shows the box with an open lid.</summary>
    public bool open;

    AddressableAsset<Picture>? spriteHandle;

    protected override void SetReward(RewardValueDataWithString reward)
    {
        base.SetReward(reward);
        SetMysteryBox(reward.rewardSubType!).Forget();
    }

    async Task SetMysteryBox(string mysteryBoxId) =>
        spriteHandle = await HelperCore.LoadAdressableIcon(mystertBoxIcon, spriteHandle, RewardPictures.GetBoxPictureAddress(mysteryBoxId, open));

    protected override void OnDestroyed() => spriteHandle?.Release();
}
