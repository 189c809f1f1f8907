namespace Vantor.UI.Kit;

/// <summary>Adds characters to a page.</summary>
public static class CharacterFactory
{
    // the ratio of width to height of a full-length portrait
    const float FullWidthToHeight = 1.75f / 2.6f;

    /// <summary>How fast the text in a speech balloon appears.</summary>
    const float SecondsPerLetter = 0.03f;

    /// <summary>Adds a character: only the face, the upper body, or the whole figure.</summary>
    /// <param name="size">The height of the picture. The width is the same, except for a whole figure, which is narrower.</param>
    public static UICharacter AddCharacter(this SceneObject parent, CharacterType character,
        ExpressionType expression = ExpressionType.NEUTRAL, float size = 84, CharacterSize framing = CharacterSize.ICON)
    {
        var width = framing == CharacterSize.FULL ? size * FullWidthToHeight : size;
        var body = parent.AddChild("person").SetSize(width, size);
        // sets the size directly, too, for a parent that doesn't arrange its children
        body.Rect!.SizeDelta = new(width, size);
        var picture = body.AddEmptyPicture(size);
        picture.FillParent();

        return body.Add<UICharacter>(view =>
        {
            switch (framing)
            {
                case CharacterSize.FULL:
                    view.characterFullImage = picture;
                    break;
                case CharacterSize.HALF:
                    view.characterImage = picture;
                    break;
                default:
                    view.characterFaceIcon = picture;
                    break;
            }

            view.onAwake = true;
            view.characterType = character;
            view.expressionType = expression;
        });
    }

    /// <summary>
    /// Lets a cheering character hop on the spot. Its picture needs a pivot at the lower edge, because it also stretches, and a <see cref="CachedUiLayer"/>, so
    /// that it isn't painted again in each frame.
    /// </summary>
    /// <param name="height">The height of each hop. With 0, the character only stretches, which suits a picture of the upper body.</param>
    /// <param name="stretch">By which fraction of its height the character gets taller.</param>
    public static Tween TweenCheering(this SceneObject character, int hopCount, float height, float stretch)
    {
        const float secondsPerHop = 0.6f;

        // end earlier hops first, so that the character is on the ground
        World.Current.Tweens.SkipToEnd<ValueTween<float>>(character);
        var ground = character.Rect!.AnchoredPosition;
        return character.TweenValue(static () => 0, hopCount, ShowHop, hopCount * secondsPerHop, Ease.Linear);

        void ShowHop(float completedHops)
        {
            // 0 on the ground, and 1 at the highest point
            var heightFraction = Maths.GetHopHeight(completedHops);
            character.LocalScale = new(1, 1 + stretch * heightFraction, 1);
            character.Rect.AnchoredPosition = ground + new Vector2(0, height * heightFraction);
        }
    }

    /// <summary>Returns the style for a player's picture on a disc. The edge of the disc cuts off the shoulders.</summary>
    public static PictureStyle GetRoundPortraitStyle(float size) => new() { CornerRadius = size / 2, VisiblePart = new(new(0.05f, 0.09f), new(0.95f, 0.99f)) };

    /// <summary>Adds the face of a character on a disc. The edge of the disc cuts off the shoulders.</summary>
    public static UICharacter AddRoundPortrait(this SceneObject parent, CharacterType character,
        ExpressionType expression = ExpressionType.NEUTRAL, float size = 84)
    {
        var view = parent.AddCharacter(character, expression, size);
        view.Object.Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        view.characterFaceIcon!.Style = new() { CornerRadius = size / 2 };
        return view;
    }

    /// <summary>Adds a card with the picture, name and skill of a character.</summary>
    public static UICharacter AddEmptyCharacterCard(this SceneObject parent, float height = 116)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(-1, height), name: "introduction");

        // the shadow is the same picture again, black and slightly shifted
        var shadow = AddCardPortrait(card, height, offset: new(6, -3));
        shadow.Tint = Colour.Black.WithAlpha(0.16f);
        var picture = AddCardPortrait(card, height, offset: Vector2.Zero);

        // the name and the skill are to the right of the picture, one below the other
        var textStart = height + Theme.SpacingS;
        var name = AddCardName(card, textStart);
        var skill = AddCardSkill(card, textStart);

        return card.Add<UICharacter>(view =>
        {
            view.characterImage = picture;
            view.characterShadow = shadow;
            view.characterName = name;
            view.characterSkill = skill;
        });
    }

    static Image AddCardPortrait(SceneObject card, float cardHeight, Vector2 offset)
    {
        var pictureSize = cardHeight - Theme.SpacingM;
        var image = card.AddEmptyPicture(pictureSize);
        image.PinAt(Anchor.Left, size: new(pictureSize), offset: offset + new Vector2(Theme.SpacingS, 3));
        return image;
    }

    static Text AddCardName(SceneObject card, float start)
    {
        var name = card.AddEmptyText(Theme.Heading);
        name.FillParent(Theme.SpacingS);
        name.Rect.OffsetMin = new(start, -36);
        name.Rect.AnchorMin = new(0, 1);
        return name;
    }

    static Text AddCardSkill(SceneObject card, float start)
    {
        var skill = card.AddEmptyText(Theme.Body with { MinFontSize = 12, VerticalAlign = TextVerticalAlign.Top });
        skill.FillParent(Theme.SpacingM);
        skill.Rect.OffsetMin = new(start, Theme.SpacingS);
        skill.Rect.OffsetMax = new(-Theme.SpacingM, -46);
        return skill;
    }

    /// <summary>Adds a character with a speech balloon in which the text appears letter by letter.</summary>
    public static TypewriterTextUI AddSpeechBalloon(
        this SceneObject parent, CharacterType character, ExpressionType expression = ExpressionType.NEUTRAL, float height = 96)
    {
        var row = parent.AddRow(spacing: Theme.SpacingS, name: "speech").SetSize(height: height);
        row.AddCharacter(character, expression, height);

        var balloon = row.AddChild("bubble").SetSize(grow: 1);
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var text = balloon.AddEmptyText(Theme.Body with { MinFontSize = 12 });
        text.FillParent(Theme.SpacingM);

        return balloon.Add<TypewriterTextUI>(typewriter =>
        {
            typewriter.targetText = text;
            typewriter.revealSpeed = SecondsPerLetter;
            typewriter.playsVoice = true;
        });
    }
}
