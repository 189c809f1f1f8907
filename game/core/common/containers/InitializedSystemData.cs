namespace Vantor.RuntimeData;

/// <summary>How far one part of the start is.</summary>
public class InitializedSystemData
{
    public bool hasStartedInitialization;
    public bool hasCompletedInitialization;
    public bool hasSuccessfullyInitialized;
}
