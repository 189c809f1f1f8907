namespace Vantor.Missions
{
    [GoalType(MissionType.OWN_X_VEHICLES)]
    public sealed class OwnXVehicles() : MissionInsideBuilding(BuildingType.PLAYER_HOUSE, MissionNotificationLocation.NONE);

    [GoalType(MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE)]
    public class OwnXVehiclesTypeYGarage : MissionBase
    {
        FrameType FrameType => Enum.TryParse<FrameType>(FirstParameter, out var type) ? type : FrameType.NONE;

        protected override string BuildDescription() =>
            FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedFrameType(FrameType, firstLetterUppercase: false));

        public override void GoTo() => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType);
    }

    [GoalType(MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE)]
    public sealed class OwnXVehiclesTypeYHouse : OwnXVehiclesTypeYGarage;
}
