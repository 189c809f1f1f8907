namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts items with certain appraisal results.</summary>
public class AppraisalStatusItemValidator : ItemValidatorBase
{
    public List<AppraisalStatus> appraisalStatusList = [];

    public override bool ItemIsValid(RuntimeItemData item) => appraisalStatusList.Contains(item.appraisalStatus);
}
