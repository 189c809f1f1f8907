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

        var isOneEnough = logicalOperator == LogicalOperatorType.OR;
        // This is called often. An index is used, because foreach would allocate memory here.
        for (var index = 0; index < requirements.Count; index++)
        {
            var isMet = CheckRequirement(requirements[index], player, now, ignoreSubTypes);
            if (isMet && isOneEnough)
                return true;
            if (!isMet && !isOneEnough)
                return false;
        }

        // here, either all requirements are met (AND), or none (OR)
        return !isOneEnough;
    }

    /// <summary>Checks whether the player meets a requirement. If there is no requirement, the result is true.</summary>
    /// <param name="ignoreSubTypes">Requirements with these sub-types count as met.</param>
    public static bool CheckRequirement(RequirementData? requirement, PlayerData player, DateTime now,
        IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement is null || CheckIgnoreType(requirement.requirementSubType, ignoreSubTypes))
            return true;

        return requirement.requirementType switch
        {
            EnumType.CURRENCY => player.playerWallet.CheckRequeriment(requirement),
            EnumType.STATUS => player.playerStatus.CheckRequirement(requirement),
            EnumType.OTHER => CheckOtherRequirement(requirement, player, now),
            _ => false,
        };
    }

    /// <summary>Checks a requirement of the type OTHER.
    /// Sub-types that only a single feature knows count as met, because this feature checks them itself.</summary>
    static bool CheckOtherRequirement(RequirementData requirement, PlayerData player, DateTime now) => requirement.requirementSubType switch
    {
        RequirementsType.HAS_INVENTORY_SPACE => player.playerInventory.HasSpace(),
        RequirementsType.DATE => CheckRequerimentDate(requirement, now),
        _ => true,
    };

    /// <summary>Checks whether the date of a requirement has come. If there is no requirement, the result is true.</summary>
    public static bool CheckRequerimentDate(RequirementData? requirement, DateTime now)
    {
        if (requirement is null)
            return true;
        return requirement.requirementType == EnumType.OTHER && requirement.GetDateTimeValue() <= now;
    }

    public static bool CheckIgnoreType(RequirementsType subType, IReadOnlyCollection<RequirementsType>? ignoreSubTypes) =>
        ignoreSubTypes?.Contains(subType) == true;

    /// <summary>Returns for each requirement whether the player meets it.</summary>
    public static List<(RequirementsType Type, bool Holds)> CheckRequirementsResults(IReadOnlyList<RequirementData>? requirements, PlayerData player,
        DateTime now, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        var results = new List<(RequirementsType Type, bool Holds)>();
        foreach (var requirement in requirements ?? [])
            results.Add((requirement.requirementSubType, CheckRequirement(requirement, player, now, ignoreSubTypes)));
        return results;
    }

    /// <summary>Combines the results of general requirement checks with a feature's own, more exact results.
    /// Each exact result replaces a general one of the same type, or is added if there is none left.</summary>
    public static List<(RequirementsType Type, bool Holds)> JoinSpecificRequirements(List<(RequirementsType Type, bool Holds)> results,
        IEnumerable<(RequirementsType Type, bool Holds)> specificResults)
    {
        var replacedIndexes = new HashSet<int>();
        foreach (var specificResult in specificResults)
        {
            var index = FindReplaceableResult(specificResult.Type);
            if (index is null)
            {
                results.Add(specificResult);
                continue;
            }

            results[index.Value] = specificResult;
            replacedIndexes.Add(index.Value);
        }

        return results;

        int? FindReplaceableResult(RequirementsType type)
        {
            for (var index = 0; index < results.Count; index++)
                if (results[index].Type == type && !replacedIndexes.Contains(index))
                    return index;
            return null;
        }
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
        EnumType requirementType, RequirementsType requirementSubType)
    {
        var requirementsOfType = requirements.OfType<RequirementData>().Where(requirement => requirement.requirementType == requirementType);
        return [.. requirementsOfType.Where(requirement => requirement.requirementSubType == requirementSubType
            || requirement.requirementSubType == RequirementsType.NONE)];
    }

    /// <summary>Returns the first requirement with this type and sub-type, or null if there is none.</summary>
    public static RequirementData? GetRequirement(IEnumerable<RequirementData?> requirements, EnumType requirementType, RequirementsType requirementSubType) =>
        GetRequirements(requirements, requirementType, requirementSubType).FirstOrDefault();
}
