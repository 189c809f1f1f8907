namespace Vantor;

/// <summary>A condition as it is configured; its sub-type may also name a building's path.</summary>
public class RequirementDataWithString
{
    public EnumType requirementType;
    public string? requirementSubType;
    public string value = "";

    public RequirementsType GetRequirementSubType() => SubTypes.GetRequirementsTypeFromString(requirementType, requirementSubType);

    public int GetIntValue() => SubTypes.Integer(value);

    public DateTime GetDateTimeValue() => SubTypes.Date(value);
}
