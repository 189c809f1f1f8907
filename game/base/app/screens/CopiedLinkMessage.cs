namespace Vantor.UI;

/// <summary>Shows the address of a link if no program could open it, and copies the address to the clipboard.</summary>
public sealed class CopiedLinkMessage : Component
{
    const string MailScheme = "mailto:";
    const float ReadingTime = 6, Width = 640;

    public TemporaryMessage note = null!;

    public void Show(string address)
    {
        // shows only the recipient of a mail link
        var visibleAddress = address.StartsWith(MailScheme) ? address[MailScheme.Length..].Split('?')[0] : address;
        World.Clipboard = visibleAddress;
        note.Show(TextFormat.Fill(StringTables.Get(Texts.StartUp, "link_copied"), visibleAddress), ReadingTime);
    }

    public static CopiedLinkMessage Build(SceneObject layer) =>
        layer.Add<CopiedLinkMessage>(message => message.note = TemporaryMessage.Build(layer, new(0.5f, 0), Width, Theme.SpacingL));
}
