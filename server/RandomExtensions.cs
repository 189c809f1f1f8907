namespace Vantor.Server;

/// <summary>Creates repeatable random generators, and adds methods to <see cref="Random"/>.</summary>
public static class RandomExtensions
{
    /// <summary>Returns a random generator that is seeded with a text: the same text gives the same numbers on every machine.</summary>
    public static Random CreateRandom(string text)
    {
        var seed = 2166136261u;
        foreach (var letter in text)
            seed = (seed ^ letter) * 16777619;
        // mixes the bits once more, because similar texts would otherwise start with similar numbers
        seed = (seed ^ seed >> 15) * 0x85EBCA6B;
        return new((int)(seed ^ seed >> 13));
    }

    extension(Random chance)
    {
        /// <summary>Returns one of the choices; all are equally likely.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

        /// <summary>Returns the choices in random order. Adding a choice leaves the order of the others unchanged, if the generator has the same
        /// seed.</summary>
        public T[] ShuffleStably<T>(IEnumerable<T> choices, Func<T, string> nameOf)
        {
            var draw = chance.Next();
            return [.. choices.OrderBy(one => CreateRandom($"{draw} {nameOf(one)}").Next())];
        }

        /// <summary>Returns one of the choices; the weights say how likely each one is.</summary>
        public T PickWeighted<T>(IReadOnlyList<T> choices, Func<T, float> weight)
        {
            var sum = 0d;
            for (var index = 0; index < choices.Count; index++)
                sum += weight(choices[index]);
            var left = chance.NextDouble() * sum;
            for (var index = 0; index < choices.Count; index++)
                if ((left -= weight(choices[index])) < 0)
                    return choices[index];
            return choices[^1];
        }
    }
}
