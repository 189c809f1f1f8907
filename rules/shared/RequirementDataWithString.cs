namespace Vantor;

/// <summary>A requirement, as the settings files contain it.
/// Its sub-type is a text: the name of a <see cref="RequirementsType"/>, or the id of a building.</summary>
public class RequirementDataWithString
{
    public EnumType requirementType;
    public string? requirementSubType;
    public string value = "";

    public RequirementsType GetRequirementSubType() => SubTypeParser.GetRequirementsTypeFromString(requirementType, requirementSubType);

    public int GetIntValue() => SubTypeParser.ParseInteger(value);

    public DateTime GetDateTimeValue() => SubTypeParser.ParseDate(value);
}
