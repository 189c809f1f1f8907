namespace Tests.Game.Core.Audio;

/// <summary>Checks the sound files by measuring them, because tests can't listen to them.</summary>
public sealed class SoundContentTests
{
    static readonly string wavesFolder = ContentFolder.GetSubfolderPath("waves");

    /// <summary>The names under which the game plays each sound file.</summary>
    static readonly ILookup<string, string> soundNamesByFile = File.ReadLines(Path.Combine(wavesFolder, "index.txt"))
        .Select(static line => line.Split(' ')).ToLookup(static words => words[1], static words => words[0]);

    [Fact]
    public void Every_AudioList_value_is_assigned_a_sound_file()
    {
        // leaves out the sounds that the game plays by the name of their file; all others must belong to the AudioList enumeration
        var assignedNames = soundNamesByFile.SelectMany(static names => names.Where(name => name != names.Key));
        var expectedNames = Enum.GetValues<AudioList>().Where(static id => id != AudioList.NONE).Select(static id => id.ToString());
        Assert.Equal(expectedNames.Order(), assignedNames.Order());
    }

    [Fact]
    public void Sound_files_start_promptly_without_clicks_and_have_similar_loudness()
    {
        var faults = new List<string>();
        var fileNames = soundNamesByFile.Select(static names => names.Key);
        foreach (var fileName in fileNames)
        {
            var wave = QoaSoundFile.Load(Path.Combine(wavesFolder, fileName + ".qoa"));
            faults.AddRange(FindFaults(wave).Select(fault => $"{fileName}: {fault}"));
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>Describes what is wrong with a sound. Its samples are numbers from -32768 to 32767.</summary>
    static IEnumerable<string> FindFaults(SoundWave wave)
    {
        // the highest sample must be neither too quiet nor near the limit
        var peak = wave.Samples.Max(static sample => Math.Abs((int)sample));
        var peakFraction = peak / 32768.0;
        if (peakFraction is <= 0.05 or >= 0.9)
            yield return $"peak {peakFraction:0.00}";

        var averageSample = wave.Samples.Average(static sample => (double)sample);
        if (Math.Abs(averageSample) >= 30)
            yield return "its average sample isn't near zero";

        // a large step from the last sample back to the first one can be heard as a click
        var firstSample = wave.Samples[0];
        var lastSampleOfSameChannel = wave.Samples[^wave.Channels];
        if (Math.Abs(firstSample - lastSampleOfSameChannel) >= 600)
            yield return "clicks when it starts or repeats";

        var seconds = (double)wave.SamplesPerChannel / SoundWave.SampleRate;
        var isMusic = seconds > 12;
        foreach (var fault in isMusic ? FindFaultsOfMusic(wave, seconds) : FindFaultsOfEffect(wave, seconds, peak))
            yield return fault;
    }

    static IEnumerable<string> FindFaultsOfMusic(SoundWave music, double seconds)
    {
        if (seconds is not (> 20 and < 100))
            yield return $"{seconds:0.0} s long";

        var loudness = MeasureLoudestPart(music);
        if (loudness is not (> -32 and < -16))
            yield return $"{loudness:0} dB loud";
    }

    /// <summary>Describes what is wrong with a sound effect. It must be short, and begin at once.</summary>
    static IEnumerable<string> FindFaultsOfEffect(SoundWave effect, double seconds, int peak)
    {
        if (seconds is not (> 0.05 and < 10))
            yield return $"{seconds:0.0} s long";

        // the effect counts as silent until a sample reaches a tenth of the peak
        var silentSamples = Array.FindIndex(effect.Samples, sample => Math.Abs((int)sample) > peak / 10);
        var silentSeconds = (double)silentSamples / effect.Channels / SoundWave.SampleRate;
        if (silentSeconds >= 0.05)
            yield return $"silent for {silentSeconds:0.00} s";

        var loudness = MeasureLoudestPart(effect);
        if (loudness is not (> -30 and < -11))
            yield return $"{loudness:0} dB loud";
    }

    /// <summary>Returns the volume of the loudest fifth of a second, in decibels.</summary>
    static double MeasureLoudestPart(SoundWave wave) => wave.Samples.Chunk(SoundWave.SampleRate / 5 * wave.Channels)
        .Max(static piece => 10 * Math.Log10(piece.Sum(static sample => sample / 32768.0 * (sample / 32768.0)) / piece.Length + 1e-12));
}
