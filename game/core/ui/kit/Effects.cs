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
            (fx.text, fx.typewriter, fx.feedbackDuration) = (text, text.Object.Add<TypewriterTextUI>(type => (type.targetText, type.revealSpeed) = (text, 0.03f)), 1.2f));
    });

    /// <summary>Up to twelve icons that spring out and fly to where a gain is counted.</summary>
    public static ParticlesBurstAndFollow IconBurst(this SceneObject parent, float size = 34)
    {
        var burst = parent.Child("burst").Pinned(new(0.5f), new(size));
        return burst.Add<ParticlesBurstAndFollow>(one =>
        {
            (one.minSpreadRadius, one.maxSpreadRadius) = (50, 130);
            one.icons = [.. Enumerable.Range(0, 12).Select(_ =>
            {
                var icon = burst.Picture(null, size);
                icon.Object.Add<Layer>();
                icon.Object.SetActive(false);
                return icon;
            })];
        });
    }

    /// <summary>The face of one of the game's people.</summary>
    public static UICharacter Person(this SceneObject parent, CharacterType person, ExpressionType face = ExpressionType.NEUTRAL, float size = 84)
    {
        var body = parent.Child("person").Sized(size, size);
        body.Rect!.SizeDelta = new(size);
        var picture = body.Picture(null, size);
        picture.Object.Filling();
        return body.Add<UICharacter>(one => (one.characterFaceIcon, one.onAwake, one.characterType, one.expressionType) = (picture, true, person, face));
    }

    /// <summary>One of the game's people with his name and what he is good at.</summary>
    public static UICharacter Introduction(this SceneObject parent, float height = 116)
    {
        var card = parent.Card(Theme.QuietEdge, new(-1, height), name: "introduction");
        var (shadow, picture) = (Portrait(new(6, -3)), Portrait(Vector2.Zero));
        shadow.Tint = Colour.Black.WithAlpha(0.16f);
        var (name, skill) = (card.Text("", Theme.Heading), card.Text("", Theme.Body with { MinSize = 12, Row = TextRow.Top }));
        name.Object.Filling(Theme.Space);
        (name.Rect.OffsetMin, name.Rect.AnchorMin) = (new(height + Theme.Space, -36), new(0, 1));
        skill.Object.Filling(Theme.Room);
        (skill.Rect.OffsetMin, skill.Rect.OffsetMax) = (new(height + Theme.Space, Theme.Space), new(-Theme.Room, -46));
        return card.Add<UICharacter>(one => (one.characterImage, one.characterShadow, one.characterName, one.characterSkill) = (picture, shadow, name, skill));

        Image Portrait(Vector2 offset)
        {
            var image = card.Picture(null, height - Theme.Room);
            image.Object.Pinned(new(0, 0.5f), new(height - Theme.Room), offset + new Vector2(Theme.Space, 3));
            return image;
        }
    }

    /// <summary>A model that turns in a card.</summary>
    public static LiveModel LiveModel(this SceneObject parent, string model, float size, float spin = 30)
    {
        var view = parent.Child("model").Sized(size, size);
        view.Rect!.SizeDelta = new(size);
        view.Add<LiveImage>(image => image.RaycastTarget = false);
        return view.Add<LiveModel>(live => (live.ModelName, live.Spin) = (model, spin));
    }
}
