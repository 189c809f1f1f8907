namespace Vantor.UI.Kit;

/// <summary>Returns the pictures of all types of rewards.</summary>
public static class RewardPictures
{
    const string IconSuffix = "_icon", DefaultBoxModel = "mysterybox-1";

    public static Picture? GetPicture(RewardValueDataWithString reward) => reward.rewardType switch
    {
        EnumType.ITEM => Icons.GetModelPicture(reward.rewardSubType!),
        EnumType.MYSTERY_BOX => Icons.GetModelPicture(GetBoxModelName(reward.rewardSubType!)),
        EnumType.SKIN => Icons.GetModelPicture(reward.rewardSubType!),
        _ => Icons.Get(reward.GetRewardSubType().ToString().ToLowerInvariant()),
    };

    /// <summary>Returns the name of the model that shows this mystery box. Unknown boxes use the model of the first kind.</summary>
    public static string GetBoxModelName(string boxId)
    {
        // the icon of a box is named after its model, with a suffix
        var iconId = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId;
        if (iconId is null || !iconId.EndsWith(IconSuffix, StringComparison.Ordinal))
            return DefaultBoxModel;

        return iconId[..^IconSuffix.Length];
    }

    /// <summary>Returns the address of the asset with the box's picture.</summary>
    public static string GetBoxPictureAddress(string boxId, bool isOpen)
    {
        var closedPicture = GetBoxModelName(boxId) + IconSuffix;
        return isOpen ? closedPicture + "_open" : closedPicture;
    }
}
