namespace Vantor.RuntimeData;

/// <summary>Returns requirements as texts for the player, such as the level that a building needs.</summary>
public static class RequirementTextExtensions
{
    extension(PlayerStatusData)
    {
        public static string GetRequirementText(RequirementData requirement) =>
            TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "required_requirement"),
                StringTables.Get(TextTables.Common, requirement.requirementSubType.ToString().ToLowerInvariant()), requirement.value);

        /// <summary>Returns a requirement as a text. If it requires a level of another building, the text contains that building's name.</summary>
        public static string GetRequirementText(RequirementDataWithString requirement) =>
            requirement is { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } path }
                ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, PlayerStatusData.MAJOR_LEVEL_KEY),
                    HelperCity.GetLocalizedNameByPath(path), requirement.value)
            : PlayerStatusData.GetRequirementText(new RequirementData(requirement));

        public static string GetRequirementText(IEnumerable<RequirementData>? requirements) =>
            string.Join("<br>", requirements?.Select(PlayerStatusData.GetRequirementText) ?? []);
    }
}
