namespace Vantor.Tutorial;

static class TargetReferenceExtensions
{
    /// <summary>Sets the objects of the targets, in order. Leaves out targets that find their object themselves.</summary>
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
