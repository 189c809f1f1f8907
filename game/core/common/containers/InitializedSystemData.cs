namespace Vantor.RuntimeData;

/// <summary>Tells whether one of the game's systems has started and completed its initialization, and whether this was successful.</summary>
public class InitializedSystemData
{
    public bool hasStartedInitialization;
    public bool hasCompletedInitialization;
    public bool hasSuccessfullyInitialized;
}
