namespace Vantor.Missions;

public static class MissionPinExtensions
{
    extension(MissionBase mission)
    {
        /// <summary>Opens the pin on the map whose id is in the mission's temporaryPin. Returns false if temporaryPin is empty.</summary>
        public bool TryOpenMapPin()
        {
            if (mission.settingsMissionData.temporaryPin.Length == 0)
                return false;
            HelperCore.GoToGameplayPin(null, mission.settingsMissionData.temporaryPin, enterPin: true);
            return true;
        }
    }
}
