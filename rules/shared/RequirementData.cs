namespace Vantor;

/// <summary>A requirement that a player must meet, such as a certain level.</summary>
public class RequirementData
{
    public EnumType requirementType;
    public RequirementsType requirementSubType;

    /// <summary>The required value: a number, a date or an id, depending on the sub-type.</summary>
    public string value = "";

    public RequirementData() { }

    public RequirementData(RequirementDataWithString requirement)
    {
        requirementType = requirement.requirementType;
        requirementSubType = requirement.GetRequirementSubType();
        value = requirement.value;
    }

    public int GetIntValue() => SubTypeParser.ParseInteger(value);

    public DateTime GetDateTimeValue() => SubTypeParser.ParseDate(value);
}
