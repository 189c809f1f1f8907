namespace Vantor.UI;

/// <summary>Shows an item. A tap opens its details.</summary>
public sealed class RewardValueCellWithItem : RewardValueCell
{
    public UIItemCard itemCard = null!;

    RuntimeItemData? itemData;

    protected override void SetReward(RewardValueDataWithString reward)
    {
        base.SetReward(reward);
        itemData = GameData.Items.CreateRuntimeItemById(reward.rewardSubType!);
        itemData.acquisitionDate = default; // the player doesn't own the item yet
        itemCard.Fill(itemData).Forget();
    }

    /// <summary>Opens the details of the item.</summary>
    public void TriggerItemInfo()
    {
        if (itemData is not null)
            Send(new TriggerItemInfoRequest(itemData));
    }
}
