namespace Vantor.RuntimeData;

/// <summary>The result of appraising an item.</summary>
public class AppraisalResultData
{
    public AppraisalStatus finalStatus;
}
