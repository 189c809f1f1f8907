namespace Vantor.Missions;

public static class MissionPins
{
    extension(MissionBase mission)
    {
        /// <summary>Goes to the pin that the mission names; false when it names none.</summary>
        public bool GoToTemporaryPin()
        {
            if (mission.settingsMissionData.temporaryPin.Length == 0)
                return false;
            HelperCore.GoToGameplayPin(null, mission.settingsMissionData.temporaryPin, enterPin: true);
            return true;
        }
    }
}
