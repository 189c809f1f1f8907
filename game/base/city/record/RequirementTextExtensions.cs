namespace Vantor.RuntimeData;

/// <summary>Formats requirements as text.</summary>
public static class RequirementTextExtensions
{
    extension(PlayerStatusData)
    {
        public static string GetRequirementText(RequirementData requirement) => TextFormat.Fill(StringTables.Get(Texts.Base, "required_requirement"),
            StringTables.Get(Texts.Base, requirement.requirementSubType.ToString().ToLowerInvariant()), requirement.value);

        /// <summary>Returns the text of a requirement. If it is another building's level, the text contains the building's name.</summary>
        public static string GetRequirementText(RequirementDataWithString requirement) =>
            requirement is { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } path }
                ? TextFormat.Fill(StringTables.Get(Texts.Base, PlayerStatusData.MAJOR_LEVEL_KEY), HelperCity.GetLocalizedNameByPath(path), requirement.value)
            : PlayerStatusData.GetRequirementText(new RequirementData(requirement));

        public static string GetRequirementText(IEnumerable<RequirementData>? requirements) =>
            string.Join("<br>", requirements?.Select(PlayerStatusData.GetRequirementText) ?? []);
    }
}
