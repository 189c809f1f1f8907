namespace Vantor.RuntimeData;

/// <summary>Where the player goes when he leaves the building that he is in.</summary>
/// <param name="parameterString">The path of the building to go to.</param>
public record ActionBeforeClose(ActionBeforeCloseBuildingMenuType actionBeforeClose, string parameterString);

[TravelsByName(0)]
public enum ActionBeforeCloseBuildingMenuType
{
    NONE = 0,
    SEND_TO_BUILDING = 1,
    LENGTH = 2,
}
