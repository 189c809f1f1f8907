using System.Collections.Frozen;

namespace Vantor;

/// <summary>The enumerations that travel by member name, each with the member that an unknown name becomes.</summary>
static class NamedEnumerations
{
    static readonly FrozenDictionary<string, int?> all = new (int? Fallback, string Names)[]
    {
        (null, """
            StoreSettings.Stores AdType VirtualPurchaseType UserPropertiesTypes GameFeature ItemState AppraisalStatus Rarity
            ItemFilter ItemSorter RequirementsType BuildingStatus BuildingActivity LockInputType LockInputSource
            BuildingNormalStatus LotStatus CityBuildingStatus LayerType UnlockType RepairShopSlotState CostPriceCalculate
            GalleryType GuessThePriceRoundStatus BoxType
            """),
        (-1, """
            EnumType TutorialFreeChargeType GameplayType StatuesLevel CollectionType MyCameraType SlotType OfferType
            CharacterMood CharacterType CharacterSize ExpressionType CharacterInteractionType BargainState
            BidderReactionTrigger AuctionType PinType LocalNotificationType MissionStatus MissionType DailyRewardStatus
            RegisterLeagueStatus LeagueModifier PlayerLeagueAllocation LeagueStatus LeagueRegistrationType LeagueState
            MetadataInfo Difficult InvestmentType PinGameplayState AuctionTimerType SkinType SkinSubType SkinTypeBlocks
            TaskConfigType TaskType TaskRarityType FeatureToggle RoadTrashMaintenanceType CityVisitOrigin SeasonStatusType
            TrailMapType AuctionExperienceFactor BigTaskType ToastNotificationType MissionChapterState BidOrPassEndType
            DailyTaskType DailyTaskStatus DailyTaskBoxType RewardBoxState CityInteractableObjectType FrameType
            GenericPreAuctionType
            """),
        (0, """
            StoreSettings.ComparisonType CurrencyType BenefitType ItemType BuildingLevelType BuildingType
            ActionBeforeCloseBuildingMenuType DecorationBuildingType BuildingCategoryType TutorialStageType
            AuctionEffectStateType PinEffectStateType LogicalOperatorType TutorialVersionType AuctionFTUEItemType
            HubTasksTab ScoutType CityLocation CityPlace StoreSettings.BehaviourRules StoreSettings.ProductVisualStyle
            StoreSettings.GroupStyle StoreSettings.StoreColor StoreSettings.BannerBackground StoreSettings.BannerCharacter
            StoreSettings.BannerIcon StoreSettings.BannerTheme StoreSettings.DisableStyle StoreSettings.TagType
            """),
        (7, "InspectRuleType"),
    }
    .SelectMany(static group => group.Names.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries),
        static (group, name) => KeyValuePair.Create(name, group.Fallback))
    .ToFrozenDictionary();

    /// <summary>False for an enumeration that travels as a number, also because it lacks the member to fall back to.</summary>
    public static bool TryGet(Type type, out int? fallback)
    {
        var name = type.DeclaringType is { } outer ? $"{outer.Name}.{type.Name}" : type.Name;
        if (all.TryGetValue(name, out fallback)
            && (fallback is not { } member || Enum.IsDefined(type, Enum.ToObject(type, member))))
            return true;
        fallback = null;
        return false;
    }
}
