namespace Vantor.UI.Kit;

/// <summary>Returns the pictures of all types of rewards.</summary>
public static class RewardPictures
{
    const string IconSuffix = "_icon";

    public static Picture? GetPicture(RewardValueDataWithString reward) => reward.rewardType switch
    {
        EnumType.ITEM => Icons.GetPortrait(reward.rewardSubType!),
        EnumType.MYSTERY_BOX => Icons.GetPortrait(GetBoxModelName(reward.rewardSubType!)),
        EnumType.SKIN => Icons.GetPortrait(reward.rewardSubType!),
        _ => Icons.Get(reward.GetRewardSubType().ToString().ToLowerInvariant()),
    };

    /// <summary>Returns the model name of the closed box. An unknown box uses the model of the first one.</summary>
    public static string GetBoxModelName(string boxId) =>
        DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconSuffix, StringComparison.Ordinal)
            ? icon[..^IconSuffix.Length]
        : "mysterybox-1";

    public static string GetBoxPictureAddress(string boxId, bool isOpen) => GetBoxModelName(boxId) + IconSuffix + (isOpen ? "_open" : "");
}
