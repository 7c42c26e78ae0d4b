Console.WriteLine("Larkmoor");
