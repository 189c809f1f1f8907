namespace Vantor.RuntimeData;

/// <summary>What an appraisal found.</summary>
public class AppraisalResultData
{
    public AppraisalStatus finalStatus;
}
