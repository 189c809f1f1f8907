namespace Vantor.RuntimeData;

/// <summary>An action that runs when the player leaves a building's page, such as going to another building.</summary>
/// <param name="parameterString">The id of the building to go to, such as "pawnshop_path".</param>
public record ActionBeforeClose(ActionBeforeCloseBuildingMenuType actionBeforeClose, string parameterString);

[SerializedByName(0)]
public enum ActionBeforeCloseBuildingMenuType
{
    NONE = 0,
    SEND_TO_BUILDING = 1,
    LENGTH = 2,
}
