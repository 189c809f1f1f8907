namespace Vantor.Missions
{
    /// <summary>A mission to use the scout, who is found in the collections building.</summary>
    [GoalType(MissionType.USE_COLLECTOR_SCOUT)]
    public sealed class UseCollectorScout() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.NONE);

    [GoalType(MissionType.HAVE_X_ITEMS_COLLECTION_Y)]
    public sealed class AddXItemsToCollectionY() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.COLLECTION)
    {
        protected override string BuildDescription() =>
            FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedCollection(FirstParameter));

        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                base.GoTo();
        }
    }

    [GoalType(MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES)]
    public sealed class CompleteXCollectionYTimes() : MissionInsideBuilding(BuildingType.COLLECTION, MissionNotificationLocation.COLLECTION)
    {
        protected override string BuildDescription() =>
            FormatText(settingsMissionData.type.ToString(), HelperCore.GetLocalizedCollection(FirstParameter), GoalText);

        bool HasPlaceableItem =>
            NotificationHelper.GetItemsPlaceableOnCollections().Exists(item => item.Definition.GetCollection()?.collectionId == FirstParameter);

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
            if (GameData.Player is { isVisitingCity: true, cityVisit.hasVisitedGallery: false })
                base.GoTo(playerLevel);
            else
                HelperCity.RunWithCityVisible(static () => BusCityObjectView.OfferVisit().Forget());
        }
    }
}

namespace Vantor.BigTasks
{
    [GoalType(BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X)]
    public sealed class OwnCompleteCollectionsOfLevel : BigTaskBase
    {
        public override string GetTaskDescription() =>
            FormatText("big_tasks_02", GoalText, HelperCore.GetLocalizedStatueLevel(
                (StatuesLevel)((int.TryParse(FirstParameter, CultureInfo.InvariantCulture, out var level) ? level : 0) - 1)).GetText());

        public override bool HasGoTo() => !HelperCity.IsPlayerInside(BuildingType.COLLECTION);

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);
    }
}
