namespace Vantor.SettingsData;

/// <summary>Lists the benefits that have another name in some buildings. For example, the slots of a gallery are called rooms.</summary>
public class ExtraFieldBuildingBenefitsData : BaseData
{
    public ExtraFieldBuildingBenefits[] extraFieldBuildingBenefits = [];

    /// <summary>Returns the ending of the text key with this benefit's special name in a building, or null if the building uses the usual name.</summary>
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
