namespace Tests.Game.Core.Audio;

/// <summary>Checks the sound files by measuring them, because tests can't listen to them.</summary>
public sealed class SoundContentTests
{
    static readonly string wavesFolder = ContentFolder.GetSubfolderPath("waves");

    static readonly ILookup<string, string> soundUses = File.ReadLines(Path.Combine(wavesFolder, "index.txt"))
        .Select(static line => line.Split(' ')).ToLookup(static words => words[1], static words => words[0]);

    [Fact]
    public void Every_AudioList_value_is_assigned_a_sound_file()
    {
        // leaves out the sounds that the game plays by the name of their file; all others must belong to the AudioList enumeration
        var served = soundUses.SelectMany(static group => group.Where(use => use != group.Key)).ToList();
        Assert.Equal(Enum.GetValues<AudioList>().Where(static id => id != AudioList.NONE).Select(static id => id.ToString()).Order(), served.Order());
    }

    [Fact]
    public void Sound_files_start_promptly_without_clicks_and_have_similar_loudness()
    {
        var faults = new List<string>();
        foreach (var group in soundUses)
        {
            var wave = QoaSoundFile.Load(Path.Combine(wavesFolder, group.Key + ".qoa"));
            var seconds = (double)wave.SamplesPerChannel / SoundWave.SampleRate;
            var isMusic = seconds > 12;
            var highest = wave.Samples.Max(static sample => Math.Abs((int)sample));
            Check(highest / 32768.0 is > 0.05 and < 0.9, $"peak {highest / 32768.0:0.00}");
            Check(Math.Abs(wave.Samples.Average(static sample => (double)sample)) < 30, "its average sample isn't near zero");
            Check(Math.Abs(wave.Samples[0] - wave.Samples[^wave.Channels]) < 600, "clicks when it starts or repeats");
            var silence = (double)Array.FindIndex(wave.Samples, sample => Math.Abs((int)sample) > highest / 10) / wave.Channels / SoundWave.SampleRate;
            Check(isMusic || silence < 0.05, $"silent for {silence:0.00} s");
            Check(isMusic ? seconds is > 20 and < 100 : seconds is > 0.05 and < 10, $"{seconds:0.0} s long");
            var loudness = MeasureLoudestPart(wave);
            Check(isMusic ? loudness is > -32 and < -16 : loudness is > -30 and < -11, $"{loudness:0} dB loud");

            void Check(bool isCorrect, string message)
            {
                if (!isCorrect)
                    faults.Add($"{group.Key}: {message}");
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>Returns the volume of the loudest fifth of a second, in decibels.</summary>
    static double MeasureLoudestPart(SoundWave wave) => wave.Samples.Chunk(SoundWave.SampleRate / 5 * wave.Channels)
        .Max(static piece => 10 * Math.Log10(piece.Sum(static sample => sample / 32768.0 * (sample / 32768.0)) / piece.Length + 1e-12));
}
