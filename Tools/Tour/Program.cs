using System.Globalization;
using Tour;

// Plays the game in a window and with the mouse, and shows what there was to be seen.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (Order.Parse(args) is not { } order)
{
    Console.Error.WriteLine(Order.Usage);
    return 2;
}
return (order.Chapters.Count > 0, order.Day) switch
{
    (true, null) => new Theatre(order, args).Open(),
    (false, null) => new Guide(order, args).Lead(),
    (true, { } day) => Performance.Give(order, player => Chapter.Make(order).Spend(day, order, player)),
    (false, _) => Plans.Play(order),
};
