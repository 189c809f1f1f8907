namespace Vantor;

/// <summary>The faces of the game's people.</summary>
public static class HelperCharacter
{
    /// <summary>A portrait, for the caller to give back. An expression that nobody has drawn shows the everyday face.</summary>
    public static AddressableAsset<Picture> GetCharacterSpriteAsset(CharacterType character, CharacterSize characterSize, ExpressionType expressionType)
    {
        var address = AddressOf(expressionType);
        return new(World.Current.Assets.Exists(address) ? address : AddressOf(ExpressionType.NEUTRAL));

        string AddressOf(ExpressionType expression) => $"character-{character}-{expression}[{characterSize}]".ToLowerInvariant();
    }
}
