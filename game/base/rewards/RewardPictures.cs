namespace Vantor.UI.Kit;

/// <summary>Returns the pictures of all types of rewards.</summary>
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

    /// <summary>Returns the model name of the closed box. An unknown box uses the model of the first one.</summary>
    public static string ModelOfBox(string boxId) => Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconEnd, StringComparison.Ordinal)
        ? icon[..^IconEnd.Length]
        : "mysterybox-1";

    public static string AddressOfBox(string boxId, bool isOpen) => ModelOfBox(boxId) + IconEnd + (isOpen ? "_open" : "");
}
