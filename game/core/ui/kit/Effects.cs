namespace Vantor.UI.Kit;

/// <summary>Answers to what the player does: words that rise, icons that fly, people and things that show themselves.</summary>
public static class Effects
{
    /// <summary>A few words on a coloured ground, such as "+40".</summary>
    public static readonly Template<TextualFeedbackFX> RisingWords = new("words", static parent =>
    {
        var text = parent.Text("", Theme.OnColour(26, Theme.Ink) with { Wraps = false });
        text.Rect.SizeDelta = new(360, 40);
        text.Object.Filling();
        text.Rect.At(new(0.5f), new(360, 40));
        text.Object.Add<Layer>();
        return text.Object.Add<TextualFeedbackFX>(fx =>
        {
            fx.text = text;
            fx.typewriter = text.Object.Add<TypewriterTextUI>(type =>
            {
                type.targetText = text;
                type.revealSpeed = 0.012f;
            });
            fx.feedbackDuration = 1.2f;
        });
    });

    /// <summary>Shows that a tap was felt, where nothing else comes of it.</summary>
    public static void Nod(this SceneObject thing)
    {
        thing.LocalScale = new(0.95f);
        thing.TweenScale(Vector3.One, 0.25f, Ease.BackOut);
    }

    /// <summary>Up to twelve icons that spring out and fly to where a gain is counted.</summary>
    public static ParticlesBurstAndFollow IconBurst(this SceneObject parent, float size = 34)
    {
        var burst = parent.Child("burst").Pinned(new(0.5f), new(size));
        return burst.Add<ParticlesBurstAndFollow>(one =>
        {
            one.minSpreadRadius = 50;
            one.maxSpreadRadius = 130;
            one.icons = [.. Enumerable.Range(0, 12).Select(_ =>
            {
                var icon = burst.Picture(null, size);
                icon.Object.Add<Layer>();
                icon.Object.SetActive(false);
                return icon;
            })];
        });
    }

    /// <summary>A model that turns to and fro in a card: many have a bare back.</summary>
    public static LiveModel LiveModel(this SceneObject parent, string model, float size, float spin = 30)
    {
        var view = parent.Child("model").Sized(size, size);
        view.Rect!.SizeDelta = new(size);
        view.Add<LiveImage>(image => image.RaycastTarget = false);
        return view.Add<LiveModel>(live =>
        {
            live.ModelName = model;
            live.Spin = spin;
            live.Sway = 35;
        });
    }
}
