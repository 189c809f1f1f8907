namespace Vantor.Server;

public static class Chance
{
    extension(Random chance)
    {
        /// <summary>One of some choices, each as likely as the others.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

        /// <summary>One of some choices, each as likely as its weight says.</summary>
        public T PickWeighted<T>(IReadOnlyList<T> choices, Func<T, float> weight)
        {
            var left = chance.NextDouble() * choices.Sum(choice => (double)weight(choice));
            foreach (var choice in choices)
                if ((left -= weight(choice)) < 0)
                    return choice;
            return choices[^1];
        }
    }
}
