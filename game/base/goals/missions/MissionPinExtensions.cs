namespace Vantor.Missions;

public static class MissionPinExtensions
{
    extension(MissionBase mission)
    {
        /// <summary>Opens the pin on the map to which the mission leads. Returns false if the mission doesn't lead to a pin.</summary>
        public bool TryOpenMapPin()
        {
            if (mission.settingsMissionData.temporaryPin.Length == 0)
                return false;
            HelperCore.GoToGameplayPin(null, mission.settingsMissionData.temporaryPin, enterPin: true);
            return true;
        }
    }
}
