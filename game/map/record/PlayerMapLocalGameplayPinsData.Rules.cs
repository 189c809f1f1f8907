using Result = (Vantor.RequirementsType Type, bool Holds);

namespace Vantor.RuntimeData;

/// <summary>Rules that decide whether a pin is shown on the map and whether the player can enter its auctions.</summary>
public partial class PlayerMapLocalGameplayPinsData
{
    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    /// <summary>Returns whether a pin is visible on the map. The pin where the scout searches is always visible.</summary>
    public bool CanShow(BaseGameplayPin pin)
    {
        var isOnMap = CheckCanShow(pin) && !CheckCanHide(pin);
        return isOnMap || IsScoutPin(pin);
    }

    /// <summary>Returns whether all requirements for showing the pin are met.</summary>
    public bool CheckCanShow(BaseGameplayPin pin) => GetShowResult(pin).TrueForAll(static result => result.Holds);

    /// <summary>Returns whether there is a reason for hiding the pin.</summary>
    public bool CheckCanHide(BaseGameplayPin pin) => GetHideResults(pin).Exists(static result => result.Holds);

    /// <summary>Returns the requirements for showing the pin, and whether each of them is met.</summary>
    public List<Result> GetShowResult(BaseGameplayPin pin)
    {
        var commonResults = CheckRequirements(pin.gameplayPinData.showWhen, checkDateGreaterThan: true);
        return RequirementChecker.JoinSpecificRequirements(commonResults, GetResultSpecificPinRequirements(pin, toShow: true));
    }

    /// <summary>Returns the reasons for hiding the pin, and whether each of them applies.</summary>
    public List<Result> GetHideResults(BaseGameplayPin pin)
    {
        var commonResults = CheckRequirements(pin.gameplayPinData.hideWhen, checkDateGreaterThan: true);
        return RequirementChecker.JoinSpecificRequirements(commonResults, GetResultSpecificPinRequirements(pin, toShow: false));
    }

    /// <summary>Returns the results of the requirements that the map pin checks itself, such as an invitation to its auction.</summary>
    public List<Result> GetResultSpecificPinRequirements(BaseGameplayPin pin, bool toShow) =>
        toShow ? pin.CheckSpecificPinRequirementsToShow() : pin.CheckSpecificPinRequirementsToHide();

    /// <summary>Returns whether the player meets the requirements of at least one of the map pin's auctions.</summary>
    /// <param name="extraParameter">The number of the only auction to check, or null to check all. An investment type or a rarity also stands for a
    /// number.</param>
    /// <param name="ignoreSubTypes">The types of requirements that the player needn't meet.</param>
    public bool CanPlay(BaseGameplayPin pin, string? extraParameter = null, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        var offers = pin.gameplayPinData.auctionsData;
        if (string.IsNullOrEmpty(extraParameter))
            return offers.Exists(IsPlayable);

        var auctionNumber = ReadAuctionNumber(extraParameter);
        if (auctionNumber is null)
        {
            Log.Error("Extra Parameter is unknown");
            return false;
        }

        return offers.Exists(offer => offer.order == auctionNumber && IsPlayable(offer));

        bool IsPlayable(MapPinAuctionData offer) => offer.auction?.IsPlayable(ignoreSubTypes) == true;
    }

    /// <summary>Returns the number of an auction that is given by this number, its investment type or its rarity. Returns null for any other text.</summary>
    static int? ReadAuctionNumber(string text)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number))
            return number;

        // the values of both enumerations begin with 0, and the numbers of the auctions with 1
        if (Enum.TryParse<InvestmentType>(text, out var investment))
            return (int)investment + 1;
        if (Enum.TryParse<Rarity>(text, out var rarity))
            return (int)rarity + 1;
        return null;
    }

    /// <summary>Returns whether a pin is visible on the map, and the player meets the requirements of one of its auctions.</summary>
    public bool CanShowAndPlay(BaseGameplayPin pin) => CanShowAndPlay(pin, null);

    /// <param name="extraParameter">Restricts the check to one auction, as in <see cref="CanPlay"/>.</param>
    public bool CanShowAndPlay(BaseGameplayPin pin, string? extraParameter)
    {
        var isVisibleAndPlayable = CanShow(pin) && CanPlay(pin, extraParameter);
        return isVisibleAndPlayable || IsScoutPin(pin);
    }

    /// <summary>Returns whether the scout is searching for items at this map pin.</summary>
    public bool IsScoutPin(BaseGameplayPin pin) => GameData.Get<RuntimeScoutScriptable>().IsScoutPin(pin.gameplayPinData);

    // --- requirements

    /// <summary>Checks requirements of the player, such as the level, and those of the map, such as a completed collection.</summary>
    /// <param name="checkDateGreaterThan">True if a required date must have been reached, false if it must still be in the future.</param>
    public List<Result> CheckRequirements(IReadOnlyList<RequirementData> requirements, bool checkDateGreaterThan)
    {
        var playerResults = HelperCore.CheckRequirementsResults(requirements, GameData.Player);
        return RequirementChecker.JoinSpecificRequirements(playerResults, CheckSpecificRequirements(requirements, checkDateGreaterThan));
    }

    /// <summary>Checks only the requirements of the map, such as a completed collection.</summary>
    /// <param name="checkDateGreaterThan">True if a required date must have been reached, false if it must still be in the future.</param>
    public List<Result> CheckSpecificRequirements(IReadOnlyList<RequirementData> requirements, bool checkDateGreaterThan)
    {
        var results = new List<Result>();
        foreach (var requirement in requirements)
        {
            // null if this requirement is checked elsewhere
            var isMet = CheckMapRequirement(requirement, mustDateBeReached: checkDateGreaterThan);
            if (isMet is not null)
                results.Add((requirement.requirementSubType, isMet.Value));
        }

        return results;
    }

    /// <summary>Returns whether a requirement of the map is met. Returns null for all other requirements, such as a level of the player.</summary>
    /// <param name="mustDateBeReached">True if a required date must have been reached, false if it must still be in the future.</param>
    bool? CheckMapRequirement(RequirementData requirement, bool mustDateBeReached)
    {
        if (requirement.requirementType != EnumType.OTHER)
            return null;

        return requirement.requirementSubType switch
        {
            RequirementsType.DATE => CheckRequirementDate(requirement, checkDateGreaterThan: mustDateBeReached),
            RequirementsType.COLLECTION_COMPLETED => CheckRequirementCollectionCompleted(requirement),
            RequirementsType.COLLECTION_UNLOCKED => CheckRequirementCollectionUnlocked(requirement),
            RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED => CheckRequirementOneNormalCollectionCompleted(),
            RequirementsType.MISSION => CheckRequirementActiveMission(requirement),
            _ => null,
        };
    }

    /// <param name="checkDateGreaterThan">True if the date must have been reached, false if it must still be in the future.</param>
    public static bool CheckRequirementDate(RequirementData requirement, bool checkDateGreaterThan)
    {
        var date = requirement.GetDateTimeValue();
        return checkDateGreaterThan ? ServerTime >= date : ServerTime <= date;
    }

    public bool CheckRequirementCollectionCompleted(RequirementData requirement) =>
        FindUnlockedCollection(requirement.value)?.collectionSaveData.HasCompletedAtLeastOnceTime() == true;

    public bool CheckRequirementCollectionUnlocked(RequirementData requirement) => FindUnlockedCollection(requirement.value) is not null;

    /// <summary>Returns a collection that the player has begun, or null if its first item hasn't been found yet.</summary>
    MapCollectionsUnlocked? FindUnlockedCollection(string collectionId) =>
        mapCollectionsUnlockedInOrder.Find(begun => begun.collectionData.collectionId == collectionId);

    public bool CheckRequirementOneNormalCollectionCompleted() => mapCollectionsUnlockedInOrder.Exists(static begun =>
        begun.collectionData.collectionType == CollectionType.NORMAL && begun.collectionSaveData.HasCompletedAtLeastOnceTime());

    /// <summary>
    /// Returns whether the player currently has the required mission. A requirement names its mission by two numbers: "2-5" is the fifth mission of chapter 2.
    /// </summary>
    public static bool CheckRequirementActiveMission(RequirementData requirement)
    {
        var currentMission = GameData.Player.playerMission;
        if (currentMission.status != MissionStatus.ONGOING)
            return false;

        var chapters = GameData.Get<SettingsMissionsScriptable>().Data.chapters;
        var currentChapter = chapters.Find(chapter => chapter.order == currentMission.chapterOrder);
        if (currentChapter is null)
            return false;

        var missionIndex = currentChapter.missions.FindIndex(mission => mission.order == currentMission.missionOrder);
        var currentNumbers = string.Create(CultureInfo.InvariantCulture, $"{currentChapter.order}-{missionIndex + 1}");
        return requirement.value == currentNumbers;
    }

    /// <summary>Returns whether the time for which the pin is shown on the map has ended.</summary>
    public static bool CheckTimerDurationCanHide(GameplayLocalPinSaveData? record) => record?.durationTime is { } end && ServerTime >= end;

    // --- collections that the player has begun

    /// <summary>Updates the list of the collections that the player has begun. It has the order in which the player found their first items.</summary>
    public void RefreshQueueCollectionsPin(RuntimeCatalogScriptableData catalog,
        RuntimeCollectionScriptableData collections, MapGameplayPinsData mapPinSettings)
    {
        mapCollectionsUnlockedInOrder.Clear();
        var isListNeeded = mapPinSettings.GetLimitCanShowByPinType(MapPinType.COLLECTION).Limit >= 0;
        if (!isListNeeded)
            return;

        foreach (var foundItem in (catalog.catalogSaveData ?? []).OrderBy(static item => item.addedDate))
            foreach (var collection in foundItem.itemConfig?.Data.collectionsData ?? [])
                if (collection.collectionType is CollectionType.NORMAL or CollectionType.BIG_5)
                    AddToUnlockedCollection(collection, collections);
    }

    /// <summary>Adds a collection to the list of the collections that the player has begun, unless it is already in the list.</summary>
    /// <returns>True if the collection was added and isn't complete.</returns>
    public bool AddToUnlockedCollection(CollectionData collectionData, RuntimeCollectionScriptableData collections)
    {
        var isInList = FindUnlockedCollection(collectionData.collectionId) is not null;
        if (isInList)
            return false;

        // null if the player hasn't begun the collection
        var record = collections.GetCollectionSaveByCollectionId(collectionData.collectionId);
        if (record is null)
            return false;

        mapCollectionsUnlockedInOrder.Add(new(collectionData, record));
        var isComplete = record.CurrentTimeHasCompleted();
        return !isComplete;
    }
}
