namespace Vantor;

/// <summary>
/// Generates the sounds that the characters make instead of speaking words. The pitch depends on the character, and the tempo on the character's mood. A sound
/// is generated when it is first played.
/// </summary>
static class CharacterVoices
{
    const float SyllablePauseSeconds = 0.035f, AttackSeconds = 0.018f, ReleaseSeconds = 0.06f, Loudness = 9000, HighestOvertone = 3400;

    static readonly Dictionary<CharacterInteractionType, Syllable[]> phrases = new()
    {
        [CharacterInteractionType.BID_MAKE_BID] = [CreateESyllable(1, 1.22f, 0.1f), CreateASyllable(1.24f, 1.05f, 0.16f)],
        [CharacterInteractionType.BID_WIN_AUCTION_UNIT] = [CreateASyllable(1.15f, 1.1f, 0.1f),
            CreateASyllable(1.32f, 1.25f, 0.1f), CreateASyllable(1.5f, 1.72f, 0.26f)],
        [CharacterInteractionType.BID_MADE_PROFIT] = [CreateOSyllable(1, 1.08f, 0.13f), CreateOSyllable(1.2f, 1.15f, 0.11f), CreateOSyllable(1.34f, 1, 0.24f)],
        [CharacterInteractionType.BID_MADE_LOSS] = [CreateOSyllable(1.12f, 1.2f, 0.12f), CreateOSyllable(1.16f, 0.72f, 0.46f)],
        [CharacterInteractionType.BID_PLAYER_NOT_BID] = [CreateOSyllable(0.9f, 0.88f, 0.12f), CreateESyllable(0.95f, 1.35f, 0.2f)],
        [CharacterInteractionType.BID_WILL_USE_BOOT] = [CreateOSyllable(0.74f, 0.7f, 0.2f), CreateASyllable(1.1f, 0.9f, 0.2f)],
    };

    static readonly CharacterType[] highVoices =
    [
        CharacterType.CINDY, CharacterType.ZEZUDI, CharacterType.GRACE, CharacterType.MERCEDES, CharacterType.MAYA, CharacterType.KAREN, CharacterType.DOZAVEVI,
        CharacterType.SARAH, CharacterType.KAITLYN, CharacterType.AVA,
    ];

    static Syllable CreateASyllable(float startPitch, float endPitch, float seconds) => new(780, 1250, startPitch, endPitch, seconds);

    static Syllable CreateESyllable(float startPitch, float endPitch, float seconds) => new(480, 1950, startPitch, endPitch, seconds);

    static Syllable CreateOSyllable(float startPitch, float endPitch, float seconds) => new(430, 850, startPitch, endPitch, seconds);

    public static void RegisterVoices(Assets assets)
    {
        foreach (var character in Enum.GetValues<CharacterType>())
            for (var mood = CharacterMood.AGGRESSIVE; mood < CharacterMood.LENGTH; mood++)
                foreach (var (interaction, phrase) in phrases)
                {
                    var name = HelperCharacter.GetSoundAssetAddress(character, mood, interaction);
                    var pitch = GetPitch(character);
                    var tempo = GetTempo(mood);
                    assets.Register(name,
                        () => new AudioClip(name, GetLength(phrase, tempo), () => GenerateVoice(phrase, pitch * (0.8f + 0.2f * tempo), tempo)));
                }
    }

    static float GetPitch(CharacterType character) => (highVoices.Contains(character) ? 206 : 108) * (1 + 0.055f * ((int)character % 6));

    static float GetTempo(CharacterMood mood) => mood switch
    {
        CharacterMood.AGGRESSIVE => 1.25f,
        CharacterMood.CAUTIOUS => 0.84f,
        _ => 1,
    };

    static float GetLength(Syllable[] phrase, float tempo) => phrase.Sum(static syllable => syllable.Seconds + SyllablePauseSeconds) / tempo;

    static SoundWave GenerateVoice(Syllable[] phrase, float pitch, float tempo)
    {
        var samples = new List<short>();
        var phase = 0f;
        foreach (var syllable in phrase)
        {
            var length = (int)(syllable.Seconds / tempo * SoundWave.SampleRate);
            for (var sample = 0; sample < length; sample++)
            {
                var progress = sample / (float)length;
                var time = sample / (float)SoundWave.SampleRate;
                var tone = pitch * float.Lerp(syllable.StartPitch, syllable.EndPitch, progress) * (1 + 0.012f * MathF.Sin(time * 38));
                phase = (phase + tone / SoundWave.SampleRate) % 1;
                var loudness = MathF.Min(1, time / AttackSeconds) * MathF.Min(1, (length - sample) / (ReleaseSeconds * SoundWave.SampleRate));
                samples.Add((short)(Loudness * loudness * GetOvertones(phase, tone, syllable)));
            }

            samples.AddRange(new short[(int)(SyllablePauseSeconds / tempo * SoundWave.SampleRate)]);
        }

        return new([.. samples]);
    }

    static float GetOvertones(float phase, float baseFrequency, in Syllable syllable)
    {
        var sum = 0f;
        for (var overtone = 1; overtone * baseFrequency < HighestOvertone; overtone++)
            sum += MathF.Sin(2 * MathF.PI * phase * overtone)
                * (0.25f / overtone + Near(overtone * baseFrequency, syllable.LowOvertone) + 0.5f * Near(overtone * baseFrequency, syllable.HighOvertone));
        return sum * 0.6f;

        static float Near(float frequency, float formant) => MathF.Exp(-MathF.Pow((frequency - formant) / 170, 2));
    }

    /// <summary>One syllable of a character's phrase.</summary>
    /// <param name="LowOvertone">The lower of the two overtones that make the vowel, in hertz.</param>
    /// <param name="StartPitch">The pitch at the start of the syllable, as a multiple of the character's own pitch.</param>
    readonly record struct Syllable(float LowOvertone, float HighOvertone, float StartPitch, float EndPitch, float Seconds);
}
