namespace Vantor;

/// <summary>Checks whether a player meets requirements.</summary>
public static class RequirementChecker
{
    /// <summary>Checks whether the player meets all requirements (AND) or at least one (OR). If there is no list, the result is true.</summary>
    public static bool CheckRequirements(IReadOnlyList<RequirementData>? requirements, PlayerData player, LogicalOperatorType logicalOperator,
        DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirements is null)
            return true;

        if (logicalOperator is not (LogicalOperatorType.AND or LogicalOperatorType.OR))
            throw new ArgumentException($"This {logicalOperator} is invalid!");

        // This is called often. An index is used, because foreach would allocate memory here.
        for (var index = 0; index < requirements.Count; index++)
            if (CheckRequirement(requirements[index], player, now, ignoreSubTypes) == (logicalOperator == LogicalOperatorType.OR))
                return logicalOperator == LogicalOperatorType.OR;
        return logicalOperator == LogicalOperatorType.AND;
    }

    public static bool CheckRequirement(RequirementData? requirement, PlayerData player, DateTime now,
        IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement is null || CheckIgnoreType(requirement.requirementSubType, ignoreSubTypes))
            return true;

        return requirement.requirementType switch
        {
            EnumType.OTHER => requirement.requirementSubType switch
            {
                RequirementsType.HAS_INVENTORY_SPACE => player.playerInventory.HasSpace(),
                RequirementsType.DATE => CheckRequerimentDate(requirement, now),
                _ => true,
            },
            EnumType.CURRENCY => player.playerWallet.CheckRequeriment(requirement),
            EnumType.STATUS => player.playerStatus.CheckRequirement(requirement),
            _ => false,
        };
    }

    public static bool CheckRequerimentDate(RequirementData? requirement, DateTime now) =>
        requirement is null || requirement.requirementType == EnumType.OTHER && requirement.GetDateTimeValue() <= now;

    public static bool CheckIgnoreType(RequirementsType subType, IReadOnlyCollection<RequirementsType>? ignoreSubTypes) =>
        ignoreSubTypes?.Contains(subType) == true;

    /// <summary>Returns for each requirement whether the player meets it.</summary>
    public static List<(RequirementsType Type, bool Holds)> CheckRequirementsResults(IReadOnlyList<RequirementData>? requirements, PlayerData player,
        DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
        [.. (requirements ?? []).Select(one => (one.requirementSubType, CheckRequirement(one, player, now, ignoreSubTypes)))];

    /// <summary>Combines the results of general requirement checks with a feature's own, more exact results.
    /// Each exact result replaces a general one of the same type, or is added if there is none left.</summary>
    public static List<(RequirementsType Type, bool Holds)> JoinSpecificRequirements(List<(RequirementsType Type, bool Holds)> results,
        IEnumerable<(RequirementsType Type, bool Holds)> specificResults)
    {
        var replaced = new HashSet<int>();
        foreach (var specific in specificResults)
        {
            var index = Enumerable.Range(0, results.Count).FirstOrDefault(index => results[index].Type == specific.Type && !replaced.Contains(index), -1);
            if (index < 0)
                results.Add(specific);
            else
            {
                results[index] = specific;
                replaced.Add(index);
            }
        }

        return results;
    }

    /// <summary>Replaces the results of general requirement checks with a feature's own result, if they are for the same type of requirement.</summary>
    public static List<(RequirementsType Type, bool Holds)> JoinSpecificRequirement(List<(RequirementsType Type, bool Holds)> results,
        (RequirementsType Type, bool Holds) specificResult)
    {
        for (var index = 0; index < results.Count; index++)
            if (results[index].Type == specificResult.Type)
                results[index] = specificResult;
        return results;
    }

    /// <summary>Returns all requirements with this type and sub-type. A requirement with the sub-type NONE matches any sub-type.</summary>
    public static RequirementData[] GetRequirements(IEnumerable<RequirementData?> requirements,
        EnumType requirementType, RequirementsType requirementSubType) =>
    [
        .. requirements.OfType<RequirementData>().Where(one => one.requirementType == requirementType
            && (one.requirementSubType == RequirementsType.NONE || one.requirementSubType == requirementSubType))
    ];

    public static RequirementData? GetRequirement(IEnumerable<RequirementData?> requirements, EnumType requirementType, RequirementsType requirementSubType) =>
        GetRequirements(requirements, requirementType, requirementSubType).FirstOrDefault();
}
