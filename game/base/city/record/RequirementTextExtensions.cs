namespace Vantor.RuntimeData;

/// <summary>Returns requirements as texts for the player, such as the level that a building needs.</summary>
public static class RequirementTextExtensions
{
    extension(PlayerStatusData)
    {
        /// <summary>Returns a text with the name of what is required, such as the player's level, and the required value.</summary>
        public static string GetRequirementText(RequirementData requirement)
        {
            var name = StringTables.Get(TextTables.Common, requirement.requirementSubType.ToString().ToLowerInvariant());
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "required_requirement"), name, requirement.value);
        }

        /// <summary>Returns a requirement as a text. If it requires a level of another building, the text contains that building's name.</summary>
        public static string GetRequirementText(RequirementDataWithString requirement)
        {
            var requiresBuildingLevel = requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL;
            if (requiresBuildingLevel && requirement.requirementSubType is { } buildingPath)
            {
                var buildingName = HelperCity.GetLocalizedNameByPath(buildingPath);
                var text = StringTables.Get(TextTables.Common, PlayerStatusData.MAJOR_LEVEL_KEY);
                return TextFormat.FillPlaceholders(text, buildingName, requirement.value);
            }

            // all other requirements are about the player
            return PlayerStatusData.GetRequirementText(new RequirementData(requirement));
        }

        /// <summary>Returns the texts of several requirements, each on its own line.</summary>
        public static string GetRequirementText(IEnumerable<RequirementData>? requirements) =>
            string.Join("<br>", requirements?.Select(PlayerStatusData.GetRequirementText) ?? []);
    }
}
