namespace Vantor.SettingsData;

/// <summary>The portrait of a character with one expression.</summary>
public record CharacterExpressionData(ExpressionType expressionType, AddressableAsset<Picture> expressionAsset);

/// <summary>The sound that a character makes at one moment of an auction.</summary>
public record CharacterAudioData(CharacterInteractionType characterInteraction, AddressableAsset<AudioClip> audioAsset);

/// <summary>A rival in the current auction, with its portraits and sounds.</summary>
public class CharacterData(CharacterType characterType, CharacterMood characterMood, List<CharacterExpressionData> expressions, List<CharacterAudioData> audios)
{
    public readonly CharacterType characterType = characterType;
    public readonly CharacterMood characterMood = characterMood;

    public Task loadingAssets { get; private set; } = Task.CompletedTask;

    public bool AllAssetsLoaded => loadingAssets.IsCompleted;

    public CharacterExpressionData? GetExpression(ExpressionType expression) => expressions.Find(one => one.expressionType == expression);

    public CharacterAudioData? GetAudio(CharacterInteractionType interaction) => audios.Find(one => one.characterInteraction == interaction);

    public Task LoadAllAssets() => loadingAssets = Task.WhenAll(
        [.. expressions.Select(static one => (Task)one.expressionAsset.Load()), .. audios.Select(static one => one.audioAsset.Load())]);

    public void DisposeAssets()
    {
        expressions.ForEach(static one => one.expressionAsset.Dispose());
        audios.ForEach(static one => one.audioAsset.Dispose());
    }
}
