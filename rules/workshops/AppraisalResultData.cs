namespace Vantor.RuntimeData;

/// <summary>The result of an appraisal.</summary>
public class AppraisalResultData
{
    public AppraisalStatus finalStatus;
}
