namespace Vantor.RuntimeData;

/// <summary>Progress of one system during the start-up.</summary>
public class InitializedSystemData
{
    public bool hasStartedInitialization;
    public bool hasCompletedInitialization;
    public bool hasSuccessfullyInitialized;
}
