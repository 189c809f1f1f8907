namespace Vantor.Missions
{
    [GoalType(MissionType.OWN_DECORATION_X_AMOUNT_Y)]
    public sealed class OwnDecorationXAmountYMission : MissionBase
    {
        /// <summary>Returns a text with the building that the mission asks for. Some missions accept any house.</summary>
        protected override string GetDescription()
        {
            var requiredBuildingId = DecorationMissionParser.FindRequiredBuildingId(FirstParameter);
            var buildingName = requiredBuildingId is null ? FormatText("renthouse") : HelperCity.GetLocalizedNameByPath(requiredBuildingId);
            return FormatText(settingsMissionData.type.ToString(), GoalText, buildingName);
        }

        public override MissionNotificationLocation GetNotificationLocation() => MissionNotificationLocation.BUILDING_MENU;

        public override bool HasGoTo() => HelperCity.HasAnyLot();

        public override void GoTo() => HelperCity.GoToAnyLot(moveCamera: true);
    }

    [GoalType(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y)]
    public sealed class UpgradeBuildingXToLevelY : MissionBase
    {
        protected override string GetDescription() =>
            FormatText(settingsMissionData.type.ToString(), GoalText, HelperCity.GetLocalizedNameByPath(FirstParameter));

        public override MissionNotificationLocation GetNotificationLocation() => HelperCore.GetMissionNotificationLocation(FirstParameter);

        /// <summary>
        /// Opens the building's upgrade page. If the building can't be upgraded now, only goes to it. If the player doesn't have it, goes to a lot for it.
        /// </summary>
        public override void GoTo()
        {
            var view = GameData.City.GetBuildingViewByBuildingConfigId(FirstParameter, prioritizeHighestLevel: true);
            if (view?.buildingSaveData is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null })
                HelperCity.RunWithCityVisible(() => OpenUpgradePage(view));
            else
                HelperCity.GoToBuildingByPath(FirstParameter);
        }

        /// <summary>Moves the camera to a building, and opens its upgrade page.</summary>
        static void OpenUpgradePage(BuildingView view)
        {
            Send(new TriggerCameraFocusPosition(view.Object));
            view.DoTapFeedback();
            view.SetupSelection();
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(view.buildingSaveData);
            Send(new TriggerChangePage(CityPages.UpgradeBackground));
            CityPages.OpenPopup(CityPages.UpgradePopup);
        }
    }

    [GoalType(MissionType.REFORM_BUIDING_X)]
    public sealed class ReformBuildingX : MissionBase
    {
        protected override string GetDescription() => FormatText(settingsMissionData.type.ToString(), HelperCity.GetLocalizedNameByPath(FirstParameter));

        public override MissionNotificationLocation GetNotificationLocation() => HelperCore.GetMissionNotificationLocation(FirstParameter);

        public override void GoTo() => HelperCity.GoToBuildingByPath(FirstParameter, enterBuildingDirectly: true);
    }

    [GoalType(MissionType.OWN_LOT_AMOUNT_X)]
    public sealed class OwnLotAmountX : MissionBase
    {
        public override bool HasGoTo() => false;

        public override void GoTo() { }
    }

    [GoalType(MissionType.EARN_X_SC_RENTHOUSE)]
    public sealed class EarnXScRentHouse : MissionBase
    {
        public override bool HasGoTo() => false;

        public override void GoTo() { }
    }

    [GoalType(MissionType.VISIT_X_CITIES)]
    public sealed class VisitXCities : MissionBase
    {
        public override bool HasGoTo() => false;

        public override void GoTo() { }
    }
}

namespace Vantor
{
    [GoalType(TaskType.COLLECT_X_TIMES_RENTAL_HOUSE)]
    public sealed class CollectXTimesRentalHouse : TaskBase
    {
        /// <summary>Opens the list of all incomes.</summary>
        public override void GoTo(int playerLevel) => HelperCity.RunWithCityVisible(static () => CityPages.OpenPage(CityPages.CityIncome));
    }
}
