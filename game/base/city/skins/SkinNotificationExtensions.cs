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
        /// <summary>Returns whether the player hasn't seen all skins that are available for a building or the city.</summary>
        public static bool CheckHasSkinNotification(SkinType skinType)
        {
            var subTypes = AllSkins.GetSkinsByType(skinType, OwnSkins).Select(static skin => skin.subType).Distinct();
            return subTypes.Any(subType => NotificationHelper.CheckNotifySkinCategory(skinType, subType, notForSale));
        }

        /// <summary>Returns whether there is a new skin for one part of a building that the player owns or can buy.</summary>
        /// <param name="ignoredRequirements">Skins for sale with one of these requirements are ignored.</param>
        public static bool CheckNotifySkinCategory(SkinType type, SkinSubType subType, RequirementsType[] ignoredRequirements) =>
            NotificationHelper.CheckUnlockedSkin(type, subType) || NotificationHelper.CheckCanBuy(type, subType, ignoredRequirements);

        /// <summary>Returns whether the player owns a skin without having seen it.</summary>
        public static bool CheckUnlockedSkin(SkinType type, SkinSubType subType) => OwnSkins.unlocked.Exists(owned =>
        {
            var skin = AllSkins.GetSkinById(owned.skinConfigId);
            return skin is not null && skin.type == type && skin.subType == subType && IsNew(skin);
        });

        /// <summary>Returns whether there is a new skin that the player can buy.</summary>
        /// <param name="ignoredRequirements">Skins with one of these requirements are ignored.</param>
        public static bool CheckCanBuy(SkinType type, SkinSubType subType, RequirementsType[] ignoredRequirements) => AllSkins.skins.Exists(skin =>
        {
            var isForThisPart = skin.type == type && skin.subType == subType;
            return isForThisPart && IsNew(skin) && IsForSale(skin) && !HasAnyRequirement(skin, ignoredRequirements);
        });
    }

    static bool IsForSale(SettingsSkinData skin) =>
        skin.gameProductId.Length > 0 && !SettingsSkinsData.IsHiddenSkin(skin, OwnSkins) && HasLevelFor(skin);

    static bool HasAnyRequirement(SettingsSkinData skin, RequirementsType[] types) =>
        Array.Exists(skin.requirements ?? [], requirement => types.Contains(requirement.requirementSubType));

    /// <summary>Returns whether the player's level is high enough for the skin.</summary>
    static bool HasLevelFor(SettingsSkinData skin) => Array.TrueForAll(skin.requirements ?? [],
        static requirement => requirement.requirementSubType != RequirementsType.LEVEL || GameData.PlayerStatus.CheckRequirement(requirement));

    static bool IsNew(SettingsSkinData skin) => NotificationHelper.CheckNotificationIsNew(skin.id, ADVISE_NEW_SKIN_ITEM, addIfNew: false);

    /// <summary>Hides the badges of all skins that are already available when the player continues on a new device.</summary>
    sealed class SkinOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() =>
            PlayerPrefs.SetObject<List<string>>(ADVISE_NEW_SKIN_ITEM, [.. AllSkins.skins.Where(HasLevelFor).Select(static skin => skin.id)]);
    }
}
