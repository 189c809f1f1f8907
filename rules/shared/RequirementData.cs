namespace Vantor;

/// <summary>A requirement that a player must meet, such as a certain level.</summary>
public class RequirementData
{
    public EnumType requirementType;
    public RequirementsType requirementSubType;

    /// <summary>The value that the player needs to meet the requirement, as text: for example a number, a date or an id.</summary>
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
