namespace Vantor.Missions
{
    /// <summary>The mission to own a number of vehicles, wherever they are.</summary>
    [GoalType(MissionType.OWN_X_VEHICLES)]
    public sealed class OwnXVehicles() : MissionInsideBuilding(BuildingType.PLAYER_HOUSE);

    /// <summary>The mission to park a number of vehicles of one type, such as boats, on the city's parking spots.</summary>
    [GoalType(MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE)]
    public class OwnXVehiclesTypeYGarage : MissionBase
    {
        FrameType RequiredType => Enum.TryParse<FrameType>(FirstParameter, out var type) ? type : FrameType.NONE;

        protected override string GetDescription()
        {
            var vehicleName = HelperCore.GetLocalizedFrameType(RequiredType, firstLetterUppercase: false);
            return FormatText(settingsMissionData.type.ToString(), GoalText, vehicleName);
        }

        public override void GoTo() => HelperCity.GoToEmptyOrRandomParkingSpot(RequiredType);
    }

    /// <summary>Another name for the same mission: the server also counts vehicles on parking spots for it.</summary>
    [GoalType(MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE)]
    public sealed class OwnXVehiclesTypeYHouse : OwnXVehiclesTypeYGarage;
}
