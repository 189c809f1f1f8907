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

    /// <summary>Returns the name of the model that shows this mystery box closed. Unknown boxes use the model "mysterybox-1".</summary>
    public static string GetBoxModelName(string boxId) =>
        GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconSuffix, StringComparison.Ordinal)
            ? icon[..^IconSuffix.Length]
        : "mysterybox-1";

    public static string GetBoxPictureAddress(string boxId, bool isOpen) => GetBoxModelName(boxId) + IconSuffix + (isOpen ? "_open" : "");
}
