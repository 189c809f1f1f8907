namespace Vantor.SettingsData;

/// <summary>Benefits that some buildings call by another name: a gallery's places are rooms.</summary>
public class ExtraFieldBuildingBenefitsData : BaseData
{
    public ExtraFieldBuildingBenefits[] extraFieldBuildingBenefits = [];

    /// <summary>What the name of the benefit's text ends with; none for a building that calls it like all others.</summary>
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
