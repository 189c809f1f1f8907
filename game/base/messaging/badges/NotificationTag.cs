namespace Vantor.UI;

/// <summary>Shows a tooltip that explains an icon when the player taps it.</summary>
public class NotificationTag : Component
{
    /// <summary>The object at which the tooltip appears. Null uses the object of this component.</summary>
    public SceneObject? referenceTransform;

    public void SetReferenceTransform(SceneObject reference) => referenceTransform = reference;

    /// <param name="localeKey">The key of the tooltip's text.</param>
    public void TriggerTooltip(string localeKey) =>
        Send(new TriggerFloatingView(HelperCore.GetLocalizedString(TextTables.Common, localeKey), referenceTransform ?? Object));
}
