namespace Vantor.Tutorial.Requirements;

public class AppraisalStatusItemValidator : ItemValidatorBase
{
    public List<AppraisalStatus> appraisalStatusList = [];

    public override bool ItemIsValid(RuntimeItemData item) => appraisalStatusList.Contains(item.appraisalStatus);
}
