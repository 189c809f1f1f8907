namespace Vantor.Tutorial;

static class TargetObjectsSettingsExtensions
{
    /// <summary>
    /// Sets the objects at which effects point: the first target gets the first object in the list, and so on. Skips targets that don't implement
    /// <see cref="ISetTarget"/>, because they find their object themselves.
    /// </summary>
    public static void SetTargetReferences(this TargetObjectsSettings settings, List<TargetReferencesSettings> targetReferences)
    {
        var nextReference = 0;
        foreach (var entry in settings.targetSettingsData)
            if (entry.target is ISetTarget target && nextReference < targetReferences.Count)
            {
                target.SetTarget(targetReferences[nextReference]);
                nextReference++;
            }
    }
}
