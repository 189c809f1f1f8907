namespace Vantor;

/// <summary>
/// Generates the sounds that the characters make instead of speaking words. The pitch depends on the character, and the tempo on the character's mood. A sound
/// is generated when it is first played.
/// </summary>
static class CharacterVoices
{
    const float SyllablePauseSeconds = 0.035f;

    /// <summary>How long the voice swells at the start of a syllable.</summary>
    const float AttackSeconds = 0.018f;

    /// <summary>How long the voice fades at the end of a syllable.</summary>
    const float ReleaseSeconds = 0.06f;

    /// <summary>The loudest value of a sample. The highest possible one is 32,767.</summary>
    const float Loudness = 9000;

    /// <summary>The frequency up to which a voice has overtones, in hertz.</summary>
    const float HighestOvertone = 3400;

    /// <summary>The pitch of the lowest voices among the characters with high and with low voices, in hertz.</summary>
    const float HighVoicePitch = 206, LowVoicePitch = 108;

    /// <summary>
    /// The syllables that a character says on each occasion. The first two numbers of a syllable are the pitch at its start and at its end, the third is its
    /// length in seconds.
    /// </summary>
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

    /// <summary>Registers a sound for each combination of a character, a mood and a phrase.</summary>
    public static void RegisterVoices(Assets assets)
    {
        foreach (var character in Enum.GetValues<CharacterType>())
            for (var mood = CharacterMood.AGGRESSIVE; mood < CharacterMood.LENGTH; mood++)
                foreach (var (interaction, phrase) in phrases)
                    RegisterVoice(assets, HelperCharacter.GetSoundAssetAddress(character, mood, interaction), character, mood, phrase);
    }

    static void RegisterVoice(Assets assets, string address, CharacterType character, CharacterMood mood, Syllable[] phrase)
    {
        // a character who speaks faster also has a slightly higher voice
        var tempo = GetTempo(mood);
        var pitch = GetPitch(character) * (0.8f + 0.2f * tempo);
        assets.Register(address, () => new AudioClip(address, GetLength(phrase, tempo), () => GenerateVoice(phrase, pitch, tempo)));
    }

    /// <summary>Returns the pitch of a character's voice in hertz. There are six different pitches for high voices, and six for low ones.</summary>
    static float GetPitch(CharacterType character)
    {
        var lowestPitch = highVoices.Contains(character) ? HighVoicePitch : LowVoicePitch;
        var variant = (int)character % 6;
        return lowestPitch * (1 + 0.055f * variant);
    }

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
        var pause = new short[(int)(SyllablePauseSeconds / tempo * SoundWave.SampleRate)];
        var phase = 0f;
        foreach (var syllable in phrase)
        {
            AddSyllable(samples, syllable, pitch, tempo, ref phase);
            samples.AddRange(pause);
        }

        return new([.. samples]);
    }

    /// <param name="phase">The position within the current vibration of the voice, from 0 to 1. It continues from one syllable to the next.</param>
    static void AddSyllable(List<short> samples, in Syllable syllable, float pitch, float tempo, ref float phase)
    {
        var sampleCount = (int)(syllable.Seconds / tempo * SoundWave.SampleRate);
        for (var sample = 0; sample < sampleCount; sample++)
        {
            var frequency = GetFrequency(syllable, pitch, sample, sampleCount);
            phase = (phase + frequency / SoundWave.SampleRate) % 1;

            var fade = GetFade(sample, sampleCount);
            samples.Add((short)(Loudness * fade * GetVowelAmplitude(phase, frequency, syllable)));
        }
    }

    /// <summary>Returns the frequency at one moment of a syllable. It glides from the start pitch to the end pitch, and vibrates slightly.</summary>
    static float GetFrequency(in Syllable syllable, float pitch, int sample, int sampleCount)
    {
        // six vibrations a second
        const float vibratoRadiansPerSecond = 38;
        var seconds = sample / (float)SoundWave.SampleRate;
        var vibrato = 1 + 0.012f * MathF.Sin(seconds * vibratoRadiansPerSecond);

        var progress = sample / (float)sampleCount;
        return pitch * float.Lerp(syllable.StartPitch, syllable.EndPitch, progress) * vibrato;
    }

    /// <summary>Returns how loud the voice is at one moment of a syllable: it swells at the start and fades at the end.</summary>
    static float GetFade(int sample, int sampleCount)
    {
        var seconds = sample / (float)SoundWave.SampleRate;
        var attack = MathF.Min(1, seconds / AttackSeconds);
        var release = MathF.Min(1, (sampleCount - sample) / (ReleaseSeconds * SoundWave.SampleRate));
        return attack * release;
    }

    /// <summary>Returns the amplitude of a voice at one moment, which is the sum of all its overtones.</summary>
    static float GetVowelAmplitude(float phase, float baseFrequency, in Syllable syllable)
    {
        var sum = 0f;
        for (var overtone = 1; overtone * baseFrequency < HighestOvertone; overtone++)
        {
            var strength = GetOvertoneStrength(overtone, frequency: overtone * baseFrequency, syllable);
            sum += MathF.Sin(2 * MathF.PI * phase * overtone) * strength;
        }

        return sum * 0.6f;
    }

    /// <summary>Returns how loud an overtone is. Those near the two frequencies of the syllable's vowel are the loudest.</summary>
    static float GetOvertoneStrength(int overtone, float frequency, in Syllable syllable)
    {
        var usualStrength = 0.25f / overtone;
        var lowVowelStrength = GetNearness(frequency, syllable.LowVowelFrequency);
        var highVowelStrength = 0.5f * GetNearness(frequency, syllable.HighVowelFrequency);
        return usualStrength + lowVowelStrength + highVowelStrength;
    }

    /// <summary>Returns 1 if two frequencies are the same, and less the further they are apart.</summary>
    static float GetNearness(float frequency, float otherFrequency) => MathF.Exp(-MathF.Pow((frequency - otherFrequency) / 170, 2));

    /// <summary>One syllable of a character's phrase.</summary>
    /// <param name="LowVowelFrequency">The lower of the two frequencies that make the vowel, in hertz.</param>
    /// <param name="StartPitch">The pitch at the start of the syllable, as a multiple of the character's own pitch.</param>
    readonly record struct Syllable(float LowVowelFrequency, float HighVowelFrequency, float StartPitch, float EndPitch, float Seconds);
}
