namespace Vantor.UI;

/// <summary>Shows the address of a link if no program could open it, and copies the address to the clipboard.</summary>
public sealed class CopiedLinkMessage : Component
{
    const string MailScheme = "mailto:";
    const float MessageWidth = 640;

    public TemporaryMessage message = null!;

    public void Show(string address)
    {
        // shows only the recipient of a mail link
        var visibleAddress = address.StartsWith(MailScheme) ? address[MailScheme.Length..].Split('?')[0] : address;
        World.Clipboard = visibleAddress;
        message.Show(TextFormat.FillPlaceholders(StringTables.Get(TextTables.StartUp, "link_copied"), visibleAddress));
    }

    public static CopiedLinkMessage Build(SceneObject layer) =>
        layer.Add<CopiedLinkMessage>(message => message.message = TemporaryMessage.Build(layer, new(0.5f, 0), MessageWidth, Theme.SpacingL));
}
