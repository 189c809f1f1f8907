namespace Vantor.Missions;

public static class MissionPinExtensions
{
    extension(MissionBase mission)
    {
        /// <summary>Opens the map pin that the mission names. Returns false if it names none.</summary>
        public bool GoToTemporaryPin()
        {
            if (mission.settingsMissionData.temporaryPin.Length == 0)
                return false;
            HelperCore.GoToGameplayPin(null, mission.settingsMissionData.temporaryPin, enterPin: true);
            return true;
        }
    }
}
