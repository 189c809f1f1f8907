namespace Vantor.UI;

/// <summary>Shows a number of boxes of one kind.</summary>
public sealed class RewardValueCellMysteryBox : RewardValueCell
{
    public Image mystertBoxIcon = null!;

    /// <summary>Shows the box with its lid up.</summary>
    public bool open;

    AddressableAsset<Picture>? spriteHandle;

    protected override void SetReward(RewardValueDataWithString reward)
    {
        base.SetReward(reward);
        SetMysteryBox(reward.rewardSubType!).Forget();
    }

    async Task SetMysteryBox(string mysteryBoxId) =>
        spriteHandle = await HelperCore.LoadAdressableIcon(mystertBoxIcon, spriteHandle, RewardPictures.AddressOfBox(mysteryBoxId, open));

    protected override void OnDestroyed() => spriteHandle?.Release();
}
