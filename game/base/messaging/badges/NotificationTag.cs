namespace Vantor.UI;

/// <summary>Explains a mark beside it, once it is tapped.</summary>
public class NotificationTag : Component
{
    /// <summary>Where the words stand; at the tag itself unless something else is named.</summary>
    public SceneObject? referenceTransform;

    public void SetReferenceTransform(SceneObject reference) => referenceTransform = reference;

    public void TriggerTooltip(string localeKey) => Send(new TriggerFloatingView(HelperCore.GetLocalizedString(Texts.Base, localeKey), referenceTransform ?? Object));
}
