namespace Vantor;

/// <summary>A requirement as it is stored in the settings. Its sub-type can also be the id of a building path.</summary>
public class RequirementDataWithString
{
    public EnumType requirementType;
    public string? requirementSubType;
    public string value = "";

    public RequirementsType GetRequirementSubType() => SubTypes.GetRequirementsTypeFromString(requirementType, requirementSubType);

    public int GetIntValue() => SubTypes.Integer(value);

    public DateTime GetDateTimeValue() => SubTypes.Date(value);
}
