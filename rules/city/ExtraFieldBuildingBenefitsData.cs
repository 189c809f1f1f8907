namespace Vantor.SettingsData;

/// <summary>Benefits that have another name in some buildings. For example, the slots of a gallery are called rooms.</summary>
public class ExtraFieldBuildingBenefitsData : BaseData
{
    public ExtraFieldBuildingBenefits[] extraFieldBuildingBenefits = [];

    /// <summary>Returns the ending of a benefit's text key in this building, or null if the building uses the usual name.</summary>
    public string? CheckHasExtraFieldBenefits(BuildingType buildingType, BenefitType benefitType) =>
        extraFieldBuildingBenefits.Any(one => one.buildingType == buildingType && one.benefitTypeWithExtraFild.Contains(benefitType))
            ? buildingType.ToString().ToLowerInvariant()
            : null;
}

public class ExtraFieldBuildingBenefits
{
    public BuildingType buildingType;
    public BenefitType[] benefitTypeWithExtraFild = [];
}
