namespace Vantor;

/// <summary>A requirement as the settings contain it. Its sub-type can also be the id of a building path.</summary>
public class RequirementDataWithString
{
    public EnumType requirementType;
    public string? requirementSubType;
    public string value = "";

    public RequirementsType GetRequirementSubType() => SubTypeParser.GetRequirementsTypeFromString(requirementType, requirementSubType);

    public int GetIntValue() => SubTypeParser.ParseInteger(value);

    public DateTime GetDateTimeValue() => SubTypeParser.ParseDate(value);
}
