namespace Vantor.Missions;

public static class MissionPinExtensions
{
    extension(MissionBase mission)
    {
        /// <summary>Opens the map pin to which the mission leads the player. Returns false if the mission leads to no pin.</summary>
        public bool TryOpenMapPin()
        {
            var pinId = mission.settingsMissionData.temporaryPin;
            if (pinId.Length == 0)
                return false;

            HelperCore.GoToMapPin(pinId, enterPin: true);
            return true;
        }
    }
}
