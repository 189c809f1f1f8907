namespace Vantor.UI.Kit;

/// <summary>Returns the pictures of all types of rewards.</summary>
public static class RewardPictures
{
    const string IconEnd = "_icon";

    public static Picture? GetPicture(RewardValueDataWithString reward) => reward.rewardType switch
    {
        EnumType.ITEM => Icons.Portrait(reward.rewardSubType!),
        EnumType.MYSTERY_BOX => Icons.Portrait(GetBoxModel(reward.rewardSubType!)),
        EnumType.SKIN => Icons.Portrait(reward.rewardSubType!),
        _ => Icons.Get(reward.GetRewardSubType().ToString().ToLowerInvariant()),
    };

    /// <summary>Returns the model name of the closed box. An unknown box uses the model of the first one.</summary>
    public static string GetBoxModel(string boxId) =>
        DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconEnd, StringComparison.Ordinal)
            ? icon[..^IconEnd.Length]
        : "mysterybox-1";

    public static string GetBoxAddress(string boxId, bool isOpen) => GetBoxModel(boxId) + IconEnd + (isOpen ? "_open" : "");
}
