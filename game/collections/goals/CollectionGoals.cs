namespace Vantor.Missions
{
    /// <summary>A mission to use the scout, who is found in the collections building.</summary>
    [GoalType(MissionType.USE_COLLECTOR_SCOUT)]
    public sealed class UseCollectorScout() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.NONE);

    /// <summary>A mission to place a number of items in a certain collection.</summary>
    [GoalType(MissionType.HAVE_X_ITEMS_COLLECTION_Y)]
    public sealed class AddXItemsToCollectionY() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.COLLECTION)
    {
        protected override string GetDescription() =>
            FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedCollection(FirstParameter));

        /// <summary>Leads to the map pin that the mission names, or else to the collections.</summary>
        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                base.GoTo();
        }
    }

    /// <summary>A mission to complete a certain collection a number of times.</summary>
    [GoalType(MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES)]
    public sealed class CompleteXCollectionYTimes() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.COLLECTION)
    {
        /// <summary>Whether the player has an item that can be placed in the mission's collection now.</summary>
        bool HasPlaceableItem =>
            NotificationHelper.GetItemsPlaceableOnCollections().Exists(item => item.Definition.GetCollection()?.collectionId == FirstParameter);

        protected override string GetDescription() =>
            FormatText(settingsMissionData.type.ToString(), HelperCore.GetLocalizedCollection(FirstParameter), GoalText);

        public override bool HasGoTo() => !HasPlaceableItem || !HelperCity.IsPlayerInside(BuildingType.COLLECTION);

        /// <summary>
        /// Leads to the collections if the player has an item to place there, or else to an auction on the map where missing items can be found.
        /// </summary>
        public override void GoTo()
        {
            if (HasPlaceableItem)
                base.GoTo();
            else if (!this.TryOpenMapPin())
                WorldMap.Current.GoToPin(pin => pin.mapPinType == MapPinType.COLLECTION && pin.trackingId == FirstParameter);
        }
    }

    [GoalType(MissionType.GALLERY_WITH_X_ITEMS)]
    public sealed class GalleryWithXItems() : MissionInsideBuilding(BuildingType.GALLERY, MissionNotificationLocation.NONE);

    [GoalType(MissionType.OWN_X_ROOMS_GALLERY)]
    public sealed class OwnXRoomsGallery() : MissionInsideBuilding(BuildingType.GALLERY, MissionNotificationLocation.GALLERY);

    [GoalType(MissionType.REACH_X_NW_GALLERY)]
    public sealed class GainYNetWorthGallery() : MissionInsideBuilding(BuildingType.GALLERY, MissionNotificationLocation.GALLERY);
}

namespace Vantor
{
    /// <summary>A task to visit the galleries of other players. It leads to the bus, which drives to other cities, unless the player is in another city and
    /// hasn't seen the gallery there.</summary>
    [GoalType(TaskType.VISIT_X_GALLERIES)]
    public sealed class VisitXGalleries() : SeasonTaskInsideBuilding(BuildingType.GALLERY)
    {
        public override bool HasGoTo() => !GameData.Player.isVisitingCity || base.HasGoTo();

        public override void GoTo(int playerLevel)
        {
            var canVisitGalleryHere = GameData.Player.isVisitingCity && !GameData.Player.cityVisit.hasVisitedGallery;
            if (canVisitGalleryHere)
                base.GoTo(playerLevel);
            else
                HelperCity.RunWithCityVisible(static () => BusCityObjectView.OfferVisit().Forget());
        }
    }
}

namespace Vantor.BigTasks
{
    /// <summary>A task to complete a number of collections up to a certain statue level.</summary>
    [GoalType(BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X)]
    public sealed class OwnCompleteCollectionsOfLevel : BigTaskBase
    {
        public override string GetTaskDescription()
        {
            // the settings number the statue levels from 1, the game from 0
            _ = int.TryParse(FirstParameter, CultureInfo.InvariantCulture, out var levelNumber);
            var statueLevel = (StatuesLevel)(levelNumber - 1);
            return FormatText("big_tasks_02", GoalText, HelperCore.GetLocalizedStatueLevel(statueLevel).GetText());
        }

        public override bool HasGoTo() => !HelperCity.IsPlayerInside(BuildingType.COLLECTION);

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);
    }
}
