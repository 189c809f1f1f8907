namespace Vantor.Tutorial;

static class TargetReferenceExtensions
{
    /// <summary>Passes the objects, in order, to the targets that accept one.</summary>
    public static void PassObjects(this TargetObjectsSettings settings, List<TargetReferencesSettings> references)
    {
        foreach (var entry in settings.targetSettingsData)
            if (references.Count > 0 && entry.target is ISetTarget target)
            {
                target.SetTarget(references[0]);
                references.RemoveAt(0);
            }
    }
}
