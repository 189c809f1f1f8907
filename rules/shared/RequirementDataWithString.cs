namespace Vantor;

/// <summary>A requirement as the settings contain it. If a building level is required, the sub-type is the id of the building.</summary>
public class RequirementDataWithString
{
    public EnumType requirementType;
    public string? requirementSubType;
    public string value = "";

    public RequirementsType GetRequirementSubType() => SubTypeParser.GetRequirementsTypeFromString(requirementType, requirementSubType);

    public int GetIntValue() => SubTypeParser.ParseInteger(value);

    public DateTime GetDateTimeValue() => SubTypeParser.ParseDate(value);
}
