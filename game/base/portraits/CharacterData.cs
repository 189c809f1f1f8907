namespace Vantor.SettingsData;

/// <summary>The portrait of a character with one facial expression.</summary>
public record CharacterExpressionData(ExpressionType expressionType, AddressableAsset<Picture> expressionAsset);

/// <summary>The sound that a character makes in one situation of an auction.</summary>
public record CharacterAudioData(CharacterInteractionType characterInteraction, AddressableAsset<AudioClip> audioAsset);

/// <summary>A bidder in the current auction, with its portraits and sounds.</summary>
public class CharacterData(CharacterType characterType, CharacterMood characterMood, List<CharacterExpressionData> expressions, List<CharacterAudioData> audios)
{
    public readonly CharacterType characterType = characterType;
    public readonly CharacterMood characterMood = characterMood;

    /// <summary>Ends when all portraits and sounds have loaded.</summary>
    public Task loadingAssets { get; private set; } = Task.CompletedTask;

    public bool AllAssetsLoaded => loadingAssets.IsCompleted;

    public CharacterExpressionData? GetExpression(ExpressionType expression) => expressions.Find(data => data.expressionType == expression);

    public CharacterAudioData? GetAudio(CharacterInteractionType interaction) => audios.Find(data => data.characterInteraction == interaction);

    /// <summary>Loads all portraits and sounds. The returned task is also stored in <see cref="loadingAssets"/>.</summary>
    public Task LoadAllAssets()
    {
        var loadTasks = new List<Task>();
        foreach (var portrait in expressions)
            loadTasks.Add(portrait.expressionAsset.Load());
        foreach (var sound in audios)
            loadTasks.Add(sound.audioAsset.Load());

        loadingAssets = Task.WhenAll(loadTasks);
        return loadingAssets;
    }

    public void DisposeAssets()
    {
        expressions.ForEach(static data => data.expressionAsset.Dispose());
        audios.ForEach(static data => data.audioAsset.Dispose());
    }
}
