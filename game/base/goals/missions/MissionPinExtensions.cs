namespace Vantor.Missions;

public static class MissionPinExtensions
{
    extension(MissionBase mission)
    {
        /// <summary>Opens the map's pin to which the mission leads. Returns false if it doesn't lead to a pin.</summary>
        public bool GoToTemporaryPin()
        {
            if (mission.settingsMissionData.temporaryPin.Length == 0)
                return false;
            HelperCore.GoToGameplayPin(null, mission.settingsMissionData.temporaryPin, enterPin: true);
            return true;
        }
    }
}
