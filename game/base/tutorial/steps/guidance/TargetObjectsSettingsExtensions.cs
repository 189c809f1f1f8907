namespace Vantor.Tutorial;

static class TargetObjectsSettingsExtensions
{
    /// <summary>
    /// Sets the objects at which effects point: the first target gets the first object in the list, and so on. Skips targets that don't implement
    /// <see cref="ISetTarget"/>, because they find their object themselves.
    /// </summary>
    public static void SetTargetReferences(this TargetObjectsSettings settings, List<TargetReferencesSettings> targetReferences)
    {
        var settableTargets = settings.targetSettingsData.Select(static entry => entry.target).OfType<ISetTarget>();
        foreach (var (target, reference) in settableTargets.Zip(targetReferences))
            target.SetTarget(reference);
    }
}
