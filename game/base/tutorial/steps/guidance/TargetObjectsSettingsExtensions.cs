namespace Vantor.Tutorial;

static class TargetObjectsSettingsExtensions
{
    /// <summary>
    /// Sets the objects at which effects point: the first target gets the first object in the list, and so on. Skips targets that find their object themselves.
    /// </summary>
    public static void SetTargetObjects(this TargetObjectsSettings settings, List<TargetReferencesSettings> references)
    {
        foreach (var entry in settings.targetSettingsData)
            if (references.Count > 0 && entry.target is ISetTarget target)
            {
                target.SetTarget(references[0]);
                references.RemoveAt(0);
            }
    }
}
