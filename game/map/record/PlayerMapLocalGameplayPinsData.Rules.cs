using Result = (Vantor.RequirementsType Type, bool Holds);

namespace Vantor.RuntimeData;

/// <summary>Rules that decide whether a pin is shown on the map and whether the player can enter its auctions.</summary>
public partial class PlayerMapLocalGameplayPinsData
{
    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    public bool CanShow(BaseGameplayPin pin) => CheckCanShow(pin) && !CheckCanHide(pin) || IsScoutPin(pin);

    public bool CheckCanShow(BaseGameplayPin pin) => GetShowResult(pin).TrueForAll(static result => result.Holds);

    public bool CheckCanHide(BaseGameplayPin pin) => GetHideResults(pin).Exists(static result => result.Holds);

    public List<Result> GetShowResult(BaseGameplayPin pin) =>
        RequirementChecker.JoinSpecificRequirements(CheckRequirements(pin.gameplayPinData.showWhen, checkDateGreaterThan: true),
            GetResultSpecificPinRequirements(pin, toShow: true));

    public List<Result> GetHideResults(BaseGameplayPin pin) =>
        RequirementChecker.JoinSpecificRequirements(CheckRequirements(pin.gameplayPinData.hideWhen, checkDateGreaterThan: true),
            GetResultSpecificPinRequirements(pin, toShow: false));

    /// <summary>Returns the results of the requirements that the map pin checks itself, such as an invitation to its auction.</summary>
    public List<Result> GetResultSpecificPinRequirements(BaseGameplayPin pin, bool toShow) =>
        toShow ? pin.CheckSpecificPinRequirementsToShow() : pin.CheckSpecificPinRequirementsToHide();

    /// <summary>Returns whether the player meets the requirements of at least one of the map pin's auctions.</summary>
    /// <param name="extraParameter">Restricts the check to one auction, which is given by its number, its investment type or its rarity.</param>
    public bool CanPlay(BaseGameplayPin pin, string? extraParameter = null, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (!TryReadAuctionNumber(extraParameter, out var order))
        {
            Log.Error("Extra Parameter is unknown");
            return false;
        }

        foreach (var offer in pin.gameplayPinData.auctionsData)
            if ((order is null || offer.order == order) && offer.auction?.IsPlayable(ignoreSubTypes) == true)
                return true;
        return false;
    }

    static bool TryReadAuctionNumber(string? parameter, out int? order)
    {
        order = string.IsNullOrEmpty(parameter) ? null
            : int.TryParse(parameter, CultureInfo.InvariantCulture, out var number) ? number
            : Enum.TryParse<InvestmentType>(parameter, out var investment) ? (int)investment + 1
            : Enum.TryParse<Rarity>(parameter, out var rarity) ? (int)rarity + 1
            : -1;
        return order != -1;
    }

    public bool CanShowAndPlay(BaseGameplayPin pin) => CanShowAndPlay(pin, null);

    public bool CanShowAndPlay(BaseGameplayPin pin, string? extraParameter) => CanShow(pin) && CanPlay(pin, extraParameter) || IsScoutPin(pin);

    /// <summary>Returns whether the scout is searching for items at this map pin.</summary>
    public bool IsScoutPin(BaseGameplayPin pin) => GameData.Get<RuntimeScoutScriptable>().IsScoutPin(pin.gameplayPinData);

    // --- requirements

    public List<Result> CheckRequirements(IReadOnlyList<RequirementData> requirements, bool checkDateGreaterThan) =>
        RequirementChecker.JoinSpecificRequirements(HelperCore.CheckRequirementsResults(requirements, GameData.Player),
            CheckSpecificRequirements(requirements, checkDateGreaterThan));

    public List<Result> CheckSpecificRequirements(IReadOnlyList<RequirementData> requirements, bool checkDateGreaterThan)
    {
        var results = new List<Result>();
        foreach (var requirement in requirements)
            if (requirement.requirementType == EnumType.OTHER && CheckRequirement(requirement, checkDateGreaterThan) is { } isMet)
                results.Add((requirement.requirementSubType, isMet));
        return results;
    }

    bool? CheckRequirement(RequirementData requirement, bool checkDateGreaterThan) => requirement.requirementSubType switch
    {
        RequirementsType.DATE => CheckRequirementDate(requirement, checkDateGreaterThan),
        RequirementsType.COLLECTION_COMPLETED => CheckRequirementCollectionCompleted(requirement),
        RequirementsType.COLLECTION_UNLOCKED => CheckRequirementCollectionUnlocked(requirement),
        RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED => CheckRequirementOneNormalCollectionCompleted(),
        RequirementsType.MISSION => CheckRequirementActiveMission(requirement),
        _ => null,
    };

    /// <param name="checkDateGreaterThan">True if the date must have been reached, false if it must still be in the future.</param>
    public static bool CheckRequirementDate(RequirementData requirement, bool checkDateGreaterThan) =>
        requirement.GetDateTimeValue() is var date && (checkDateGreaterThan ? ServerTime >= date : ServerTime <= date);

    public bool CheckRequirementCollectionCompleted(RequirementData requirement) =>
        FindUnlockedCollection(requirement.value)?.collectionSaveData.HasCompletedAtLeastOnceTime() == true;

    public bool CheckRequirementCollectionUnlocked(RequirementData requirement) => FindUnlockedCollection(requirement.value) is not null;

    MapCollectionsUnlocked? FindUnlockedCollection(string collectionId) =>
        mapCollectionsUnlockedInOrder.Find(one => one.collectionData.collectionId == collectionId);

    public bool CheckRequirementOneNormalCollectionCompleted() => mapCollectionsUnlockedInOrder.Exists(static one =>
        one.collectionData.collectionType == CollectionType.NORMAL && one.collectionSaveData.HasCompletedAtLeastOnceTime());

    /// <summary>
    /// Returns whether the requirement names the player's current mission. It does so by the numbers of the chapter and the mission, such as "2-5".
    /// </summary>
    public static bool CheckRequirementActiveMission(RequirementData requirement)
    {
        var mission = GameData.Player.playerMission;
        return mission.status == MissionStatus.ONGOING && requirement.value.Split('-') is [var chapterOrder, var missionNumber]
            && GameData.MissionSettings.chapters.Find(one => one.order == mission.chapterOrder) is { } chapter
            && chapterOrder == chapter.order.ToString(CultureInfo.InvariantCulture)
            && missionNumber == (chapter.missions.FindIndex(one => one.order == mission.missionOrder) + 1).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Returns whether the time for which the pin is shown on the map has ended.</summary>
    public static bool CheckTimerDurationCanHide(GameplayLocalPinSaveData? record) => record?.durationTime is { } end && ServerTime >= end;

    // --- collections that the player has begun

    public void RefreshQueueCollectionsPin(RuntimeCatalogScriptableData catalog,
        RuntimeCollectionScriptableData collections, MapGameplayPinsData mapPinSettings)
    {
        mapCollectionsUnlockedInOrder.Clear();
        if (mapPinSettings.GetLimitCanShowByPinType(MapPinType.COLLECTION).Limit < 0)
            return;

        foreach (var catalogItem in (catalog.catalogSaveData ?? []).OrderBy(static one => one.addedDate))
            foreach (var collection in catalogItem.itemConfig?.Data.collectionsData ?? [])
                if (collection.collectionType is CollectionType.NORMAL or CollectionType.BIG_5)
                    AddToUnlockedCollection(collection, collections);
    }

    /// <returns>True if this call has added the collection to the list of begun collections, and the player hasn't completed the collection yet.</returns>
    public bool AddToUnlockedCollection(CollectionData collectionData, RuntimeCollectionScriptableData collections)
    {
        if (FindUnlockedCollection(collectionData.collectionId) is not null
            || collections.GetCollectionSaveByCollectionId(collectionData.collectionId) is not { } record)
            return false;

        mapCollectionsUnlockedInOrder.Add(new(collectionData, record));
        return !record.CurrentTimeHasCompleted();
    }
}
