namespace Vantor;

/// <summary>Finds out whether to show a badge for skins that the player hasn't seen yet.</summary>
public static class SkinNotificationExtensions
{
    const string ADVISE_NEW_SKIN_ITEM = "advise_new_skin_item";

    /// <summary>New skins with one of these requirements cause no badge, because the player can't simply buy them.</summary>
    static readonly RequirementsType[] notForSale = [RequirementsType.SEASON_PASS, RequirementsType.LOCKED];

    static SettingsSkinsData AllSkins => GameData.Get<SettingsSkinsScriptable>().Data;

    static PlayerSkinsData OwnSkins => GameData.Get<RuntimePlayerSkinsScriptable>().Data;

    extension(NotificationHelper)
    {
        public static bool CheckHasSkinNotification(SkinType skinType) =>
            AllSkins.GetSkinsByType(skinType, OwnSkins).Select(static skin => skin.subType).Distinct()
                .Any(place => NotificationHelper.CheckNotifySkinCategory(skinType, place, notForSale));

        public static bool CheckNotifySkinCategory(SkinType type, SkinSubType subType, RequirementsType[] ignoredRequirements) =>
            NotificationHelper.CheckUnlockedSkin(type, subType) || NotificationHelper.CheckCanBuy(type, subType, ignoredRequirements);

        public static bool CheckUnlockedSkin(SkinType type, SkinSubType subType) =>
            OwnSkins.unlocked.Exists(owned => AllSkins.GetSkinById(owned.skinConfigId) is { } skin
                && skin.type == type && skin.subType == subType && IsNew(skin));

        /// <summary>Returns whether there is a new skin that the player can buy.</summary>
        /// <param name="ignoredRequirements">Skins with one of these requirements are ignored.</param>
        public static bool CheckCanBuy(SkinType type, SkinSubType subType, RequirementsType[] ignoredRequirements) => AllSkins.skins.Exists(skin =>
            skin.type == type && skin.subType == subType && skin.gameProductId.Length > 0 && IsNew(skin) && !SettingsSkinsData.IsHiddenSkin(skin, OwnSkins)
            && HasLevelFor(skin) && !Array.Exists(skin.requirements ?? [], requirement => ignoredRequirements.Contains(requirement.requirementSubType)));
    }

    static bool HasLevelFor(SettingsSkinData skin) => Array.TrueForAll(skin.requirements ?? [],
        static requirement => requirement.requirementSubType != RequirementsType.LEVEL
            || GameData.PlayerStatus.CheckRequirement(requirement));

    static bool IsNew(SettingsSkinData skin) => NotificationHelper.CheckNotificationIsNew(skin.id, ADVISE_NEW_SKIN_ITEM, addIfNew: false);

    sealed class SkinOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() =>
            PlayerPrefs.SetObject<List<string>>(ADVISE_NEW_SKIN_ITEM, [.. AllSkins.skins.Where(HasLevelFor).Select(static skin => skin.id)]);
    }
}
