namespace Vantor.SettingsData;

/// <summary>Lists the benefits that have another name in some buildings. For example, the slots of a gallery are called rooms.</summary>
public class ExtraFieldBuildingBenefitsData : BaseData
{
    public ExtraFieldBuildingBenefits[] extraFieldBuildingBenefits = [];

    /// <summary>Some benefits have a special name in some buildings.
    /// Returns the ending of the text key for this name, or null if the benefit has its usual name.</summary>
    public string? CheckHasExtraFieldBenefits(BuildingType buildingType, BenefitType benefitType)
    {
        var hasSpecialName = Array.Exists(extraFieldBuildingBenefits, entry =>
            entry.buildingType == buildingType && entry.benefitTypeWithExtraFild.Contains(benefitType));
        return hasSpecialName ? buildingType.ToString().ToLowerInvariant() : null;
    }
}

public class ExtraFieldBuildingBenefits
{
    public BuildingType buildingType;
    public BenefitType[] benefitTypeWithExtraFild = [];
}
