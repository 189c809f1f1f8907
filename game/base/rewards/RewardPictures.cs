namespace Vantor.UI.Kit;

/// <summary>What a reward looks like, whatever its kind.</summary>
public static class RewardPictures
{
    const string IconEnd = "_icon";

    public static Picture? Of(RewardValueDataWithString reward) => reward.rewardType switch
    {
        EnumType.ITEM => Icons.Portrait(reward.rewardSubType!),
        EnumType.MYSTERY_BOX => Icons.Portrait(ModelOfBox(reward.rewardSubType!)),
        EnumType.SKIN => Icons.Portrait(reward.rewardSubType!),
        _ => Icons.Get(reward.GetRewardSubType().ToString().ToLowerInvariant()),
    };

    /// <summary>The box as it stands closed; the first one stands in for an unknown one.</summary>
    public static string ModelOfBox(string boxId) => Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconEnd, StringComparison.Ordinal)
        ? icon[..^IconEnd.Length]
        : "mysterybox-1";

    public static string AddressOfBox(string boxId, bool isOpen) => ModelOfBox(boxId) + IconEnd + (isOpen ? "_open" : "");
}
